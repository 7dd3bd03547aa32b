package br.com.torvale.shop;

import com.getcapacitor.JSObject;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.plugin.CapacitorHttp;
import com.getcapacitor.plugin.util.CapacitorHttpUrlConnection;
import com.getcapacitor.plugin.util.HttpRequestHandler;
import com.getcapacitor.plugin.util.HttpRequestHandler.HttpURLConnectionBuilder;
import com.getcapacitor.plugin.util.HttpRequestHandler.ResponseType;
import java.io.IOException;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.nio.charset.StandardCharsets;
import java.util.Base64;

/**
 * Replaces Capacitor's HTTP plugin, so that the shop never gets an order twice. If the connection breaks before the answer,
 * Android sends the request again by itself. It can't do so with a streamed body, so all requests except GET have one.
 */
@CapacitorPlugin(name = "CapacitorHttp")
public class PhoneHttp extends CapacitorHttp {

    @Override
    @PluginMethod
    public void request(PluginCall call) {
        if (call.getString("method", "GET").equals("GET")) super.request(call);
        // all plugins share the calling thread, and would wait for the answer
        else new Thread(() -> sendOnce(call)).start();
    }

    private void sendOnce(PluginCall call) {
        CapacitorHttpUrlConnection connection = null;
        try {
            connection = new HttpURLConnectionBuilder()
                .setUrl(new URL(call.getString("url")))
                .setMethod(call.getString("method"))
                .setHeaders(call.getObject("headers", new JSObject()))
                .setConnectTimeout(call.getInt("connectTimeout"))
                .setReadTimeout(call.getInt("readTimeout"))
                .setDisableRedirects(call.getBoolean("disableRedirects"))
                .openConnection()
                .build();
            stream(bodyOf(call), connection.getHttpConnection());
            call.resolve(HttpRequestHandler.buildResponse(connection, ResponseType.parse(call.getString("responseType"))));
        } catch (Exception | OutOfMemoryError error) {
            call.reject(error.getLocalizedMessage(), error.getClass().getSimpleName());
        } finally {
            if (connection != null) connection.disconnect();
        }
    }

    private static byte[] bodyOf(PluginCall call) {
        String data = call.getString("data", "");
        return "file".equals(call.getString("dataType")) ? Base64.getDecoder().decode(data) : data.getBytes(StandardCharsets.UTF_8);
    }

    /** Sends the body as a stream, even if it is empty: otherwise Android might send the request again. */
    private static void stream(byte[] body, HttpURLConnection connection) throws IOException {
        connection.setDoOutput(true);
        connection.setFixedLengthStreamingMode(body.length);
        try (OutputStream out = connection.getOutputStream()) {
            out.write(body);
        }
    }
}
