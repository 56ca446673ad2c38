import Capacitor

@objc(PhonePlugin)
public class PhonePlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhonePlugin"
    public let jsName = "Phone"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "request", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "keep", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "drop", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "pay", returnType: CAPPluginReturnPromise)
    ]

    private var uploads: [String: (task: URLSessionTask, watch: NSKeyValueObservation)] = [:]

    override public func load() {
        NotificationCenter.default.addObserver(self, selector: #selector(comeBack(_:)), name: .capacitorOpenURL, object: nil)
    }

    @objc func request(_ call: CAPPluginCall) {
        guard let url = URL(string: call.getString("url", "")) else {
            call.reject("not an address")
            return
        }
        let timeout = call.getDouble("timeout", 60_000) / 1000
        var request = URLRequest(url: url, timeoutInterval: timeout)
        request.httpMethod = call.getString("method")
        request.allHTTPHeaderFields = call.getObject("headers") as? [String: String]
        request.httpBody = call.getString("body").flatMap { Data(base64Encoded: $0) }

        let answer = { (data: Data?, response: URLResponse?, error: Error?) -> Void in
            guard let data, let response = response as? HTTPURLResponse else {
                call.reject(error?.localizedDescription ?? "no answer")
                return
            }
            call.resolve(["status": response.statusCode, "text": String(decoding: data, as: UTF8.self)])
        }
        if let file = call.getString("file") {
            let task = URLSession.shared.uploadTask(with: request, fromFile: pathOf(file), completionHandler: answer)
            let watch = task.observe(\.countOfBytesSent) { [weak self] task, _ in
                self?.notifyListeners("sent", data: ["file": file, "bytes": task.countOfBytesSent])
            }
            uploads[file] = (task, watch)
            task.resume()
        } else {
            let task = URLSession.shared.dataTask(with: request, completionHandler: answer)
            task.resume()
            // The request's own limit begins anew with each piece.
            DispatchQueue.main.asyncAfter(deadline: .now() + timeout) { task.cancel() }
        }
    }

    @objc func keep(_ call: CAPPluginCall) {
        let file = pathOf(call.getString("file", ""))
        do {
            if !FileManager.default.fileExists(atPath: file.path) {
                try Data().write(to: file)
            }
            let handle = try FileHandle(forWritingTo: file)
            try handle.seekToEnd()
            try handle.write(contentsOf: Data(base64Encoded: call.getString("piece", "")) ?? Data())
            try handle.close()
            call.resolve()
        } catch {
            call.reject(error.localizedDescription)
        }
    }

    @objc func drop(_ call: CAPPluginCall) {
        let file = call.getString("file", "")
        uploads.removeValue(forKey: file)?.task.cancel()
        try? FileManager.default.removeItem(at: pathOf(file))
        call.resolve()
    }

    private func pathOf(_ file: String) -> URL {
        return FileManager.default.temporaryDirectory.appendingPathComponent(file)
    }

    @objc func pay(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            AlipayBridge.pay(call.getString("order", ""), scheme: self.getConfig().getString("scheme") ?? "") { status in
                call.resolve(["resultStatus": status])
            }
        }
    }

    /// Alipay's app answers with a link.
    @objc private func comeBack(_ notification: Notification) {
        if let link = (notification.object as? [String: Any])?["url"] as? URL, link.host == "safepay" {
            AlipayBridge.comeBack(link)
        }
    }
}
