#include "BundleServer.h"

#include <zip.h>

#include <chrono>
#include <sstream>
#include <thread>

#include "assets/bundles/CRC32.h"
#include "framework/net/http/Transfer.h"

std::string MakeArchive(const std::map<std::string, std::string>& files) {
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(target);
    zip_t* zip = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
    for (const auto& [name, bytes] : files) {
        zip_file_add(zip, name.c_str(), zip_source_buffer(zip, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
    }
    zip_close(zip);
    zip_source_open(target);
    zip_source_seek(target, 0, SEEK_END);
    std::string archive(static_cast<size_t>(zip_source_tell(target)), '\0');
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, archive.data(), archive.size());
    zip_source_close(target);
    zip_source_free(target);
    return archive;
}

BundleServer::BundleServer() : server_([this](const auto& asked) { return Answer(asked); }) {
    ZLKIT::Http::Transfer::SetTrustedFile(server_.CertificateFile());
}

void BundleServer::Add(const std::string& name, const std::string& bytes, const std::string& type,
                       const std::string& tag, const std::string& rest) {
    files[name] = bytes;
    lines.push_back(name + "\t1\t" + type + "\t\t" + tag + "\t" + std::to_string(bytes.size()) + "\t" +
                    ZLKIT::Ab::CRC32::GetHashString(bytes) + "\t" + rest);
}

std::vector<std::string> BundleServer::TakeAsked() {
    std::vector<std::string> names;
    const auto asked = server_.AllAsked();
    for (; taken_ < asked.size(); ++taken_) {
        const std::string& head = asked[taken_].head;
        const size_t name = head.find("/assets/");
        if (name != head.npos) names.push_back(head.substr(name + 8, head.find(' ', name) - name - 8));
    }
    return names;
}

std::string BundleServer::Answer(const LoopbackServer::Asked& asked) {
    const std::string path = asked.head.substr(4, asked.head.find(' ', 4) - 4);
    const std::string folder = "/Android/" + version + "/ja/";
    if (path == folder + "ab_list.txt") {
        std::ostringstream list;
        list << version << '\n';
        for (const std::string& line : lines) list << line << '\n';
        return LoopbackServer::Ok(list.str() + "[EOF]\n");
    }
    const size_t name = folder.size() + 7;
    const auto file = path.starts_with(folder + "assets/") ? files.find(path.substr(name)) : files.end();
    if (file == files.end()) return "HTTP/1.1 404 Not Found\r\nContent-Length: 2\r\n\r\nno";
    std::this_thread::sleep_for(std::chrono::milliseconds(delay));
    std::string answer = LoopbackServer::Ok(file->second);
    if (cutAnswers > 0) {
        --cutAnswers;
        answer = LoopbackServer::Ok(file->second, "Connection: close\r\n");
        answer.resize(answer.size() - file->second.size() / 2 - 1);
    }
    return answer;
}
