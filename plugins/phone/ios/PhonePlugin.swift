import Capacitor

@objc(PhonePlugin)
public class PhonePlugin: CAPPlugin, CAPBridgedPlugin {
    public let identifier = "PhonePlugin"
    public let jsName = "Phone"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "request", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "pay", returnType: CAPPluginReturnPromise)
    ]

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

        let task = URLSession.shared.dataTask(with: request) { data, response, error in
            guard let data, let response = response as? HTTPURLResponse else {
                call.reject(error?.localizedDescription ?? "no answer")
                return
            }
            call.resolve(["status": response.statusCode, "text": String(decoding: data, as: UTF8.self)])
        }
        task.resume()
        // The request's own limit begins anew with each piece.
        DispatchQueue.main.asyncAfter(deadline: .now() + timeout) { task.cancel() }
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
