import Capacitor
import WebKit

/// Only the app itself may call its plug-ins. Capacitor would also listen to the web pages in its frames.
class AppViewController: CAPBridgeViewController, WKScriptMessageHandler {
    override func capacitorDidLoad() {
        let messages = webView?.configuration.userContentController
        messages?.removeScriptMessageHandler(forName: "bridge")
        messages?.add(self, name: "bridge")
    }

    func userContentController(_ messages: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        let capacitor = webView?.navigationDelegate as? WKScriptMessageHandler
        capacitor?.userContentController(messages, didReceive: message)
    }
}
