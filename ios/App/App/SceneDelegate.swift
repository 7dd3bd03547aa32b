import UIKit
import Capacitor

class SceneDelegate: UIResponder, UIWindowSceneDelegate {
    var window: UIWindow?

    func scene(_ scene: UIScene, willConnectTo session: UISceneSession, options connectionOptions: UIScene.ConnectionOptions) {
        guard let windowScene = scene as? UIWindowScene else { return }

        window = UIWindow(windowScene: windowScene)
        window?.rootViewController = ShopViewController()
        window?.makeKeyAndVisible()

        SceneDelegateProxy.shared.scene(scene, willConnectTo: session, options: connectionOptions)
    }

    func scene(_ scene: UIScene, openURLContexts URLContexts: Set<UIOpenURLContext>) {
        SceneDelegateProxy.shared.scene(scene, openURLContexts: URLContexts)
    }

    func scene(_ scene: UIScene, continue userActivity: NSUserActivity) {
        SceneDelegateProxy.shared.scene(scene, continue: userActivity)
    }

    /// Moves the buttons of the app's window on an iPad above the page, because they would cover its back arrow.
    @available(iOS 26.0, *)
    func preferredWindowingControlStyle(for windowScene: UIWindowScene) -> UIWindowScene.WindowingControlStyle {
        .minimal
    }
}

class ShopViewController: CAPBridgeViewController, UIGestureRecognizerDelegate {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(PhoneHttp())
        let edgeSwipe = UIScreenEdgePanGestureRecognizer(target: self, action: #selector(goBackAfterSwipe))
        edgeSwipe.edges = .left
        edgeSwipe.delegate = self
        webView?.addGestureRecognizer(edgeSwipe)
    }

    /// Tells the page that the customer has swiped from the left edge, which means "back" on an iPhone.
    @objc func goBackAfterSwipe(_ swipe: UIScreenEdgePanGestureRecognizer) {
        let isLongSwipe = swipe.translation(in: view).x > 60
        if swipe.state == .ended && isLongSwipe { bridge?.triggerWindowJSEvent(eventName: "backswipe") }
    }

    /// Lets scrolling wait until it is clear that the finger hasn't started at the edge. Otherwise a shelf would scroll along.
    func gestureRecognizer(_ edgeSwipe: UIGestureRecognizer, shouldBeRequiredToFailBy other: UIGestureRecognizer) -> Bool {
        other is UIPanGestureRecognizer
    }
}

/// Replaces Capacitor's HTTP plugin, which opens a new connection for each request that must not follow redirects. Here, GET
/// requests share their connections. All others still get a new one, so that the system never sends an order twice.
@objc(PhoneHttp)
class PhoneHttp: CAPPlugin, CAPBridgedPlugin, URLSessionTaskDelegate {
    let identifier = "PhoneHttp"
    let jsName = "CapacitorHttp"
    let pluginMethods: [CAPPluginMethod] = [CAPPluginMethod(name: "request", returnType: CAPPluginReturnPromise)]

    private lazy var session: URLSession = {
        let configuration = URLSessionConfiguration.default
        // a request without an answer occupies its connection long after the app has stopped waiting, and must not block others
        configuration.httpMaximumConnectionsPerHost = 24
        return URLSession(configuration: configuration, delegate: self, delegateQueue: nil)
    }()

    @objc func request(_ call: CAPPluginCall) {
        guard call.getString("method") == "GET" else {
            do {
                try HttpRequestHandler.request(call, nil, bridge?.config)
            } catch {
                call.reject(error.localizedDescription)
            }
            return
        }
        guard let url = URL(string: call.getString("url", "")) else {
            call.reject("Invalid URL")
            return
        }
        let question = CapacitorUrlRequest(url, method: "GET")
        question.setRequestHeaders((call.getObject("headers") ?? [:]) as [String: Any])
        question.setTimeout(call.getDouble("connectTimeout", 60_000) / 1000)
        session.dataTask(with: question.getUrlRequest()) { data, response, error in
            if let response = response as? HTTPURLResponse {
                call.resolve(HttpRequestHandler.buildResponse(data, response, responseType: .arrayBuffer))
            } else {
                call.reject(error?.localizedDescription ?? "No answer")
            }
        }.resume()
    }

    /// Doesn't follow redirects. The app does that itself, so that its tokens are never sent to a foreign host.
    func urlSession(_ session: URLSession, task: URLSessionTask, willPerformHTTPRedirection response: HTTPURLResponse,
                    newRequest request: URLRequest, completionHandler: @escaping (URLRequest?) -> Void) {
        completionHandler(nil)
    }
}
