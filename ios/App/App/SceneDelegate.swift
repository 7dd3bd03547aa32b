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
}

class ShopViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(PhoneHttp())
    }
}

/// Takes the place of Capacitor's plugin, which opens a connection for each request that must not follow redirects:
/// questions share theirs. What changes something still gets its own, so that the system never sends it again.
@objc(PhoneHttp)
class PhoneHttp: CAPPlugin, CAPBridgedPlugin, URLSessionTaskDelegate {
    let identifier = "PhoneHttp"
    let jsName = "CapacitorHttp"
    let pluginMethods: [CAPPluginMethod] = [CAPPluginMethod(name: "request", returnType: CAPPluginReturnPromise)]

    private lazy var session: URLSession = {
        let configuration = URLSessionConfiguration.default
        // a question that hangs keeps its own long after the app has given up, and others would wait for it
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

    /// The app itself decides where it is sent on to: its tokens go to no other host.
    func urlSession(_ session: URLSession, task: URLSessionTask, willPerformHTTPRedirection response: HTTPURLResponse,
                    newRequest request: URLRequest, completionHandler: @escaping (URLRequest?) -> Void) {
        completionHandler(nil)
    }
}
