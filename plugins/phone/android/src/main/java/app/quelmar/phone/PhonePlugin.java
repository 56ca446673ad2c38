package app.quelmar.phone;

import android.util.Base64;
import com.alipay.sdk.app.PayTask;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.plugin.util.HttpRequestHandler;
import java.io.File;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.util.Iterator;
import java.util.Map;
import java.util.concurrent.Callable;
import java.util.concurrent.ConcurrentHashMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.concurrent.Future;
import java.util.concurrent.ScheduledExecutorService;
import java.util.concurrent.TimeUnit;

@CapacitorPlugin(name = "Phone")
public class PhonePlugin extends Plugin {

    private static final ExecutorService threads = Executors.newCachedThreadPool();
    private static final ScheduledExecutorService clock = Executors.newSingleThreadScheduledExecutor();
    private final Map<String, HttpURLConnection> uploads = new ConcurrentHashMap<>();

    @PluginMethod
    public void request(PluginCall call) {
        answer(call, () -> exchange(call));
    }

    @PluginMethod
    public void keep(PluginCall call) {
        answer(call, () -> {
            try (OutputStream stream = new FileOutputStream(fileOf(call), true)) {
                stream.write(Base64.decode(call.getString("piece"), Base64.DEFAULT));
            }
            return new JSObject();
        });
    }

    @PluginMethod
    public void drop(PluginCall call) {
        answer(call, () -> {
            HttpURLConnection connection = uploads.remove(call.getString("file"));
            if (connection != null) connection.disconnect();
            fileOf(call).delete();
            return new JSObject();
        });
    }

    /** Returns when the user has come back from Alipay. */
    @PluginMethod
    public void pay(PluginCall call) {
        answer(call, () -> {
            Map<String, String> result = new PayTask(getActivity()).payV2(call.getString("order"), true);
            return new JSObject().put("resultStatus", result.get("resultStatus"));
        });
    }

    private void answer(PluginCall call, Callable<JSObject> work) {
        threads.execute(() -> {
            try {
                call.resolve(work.call());
            } catch (Exception error) {
                call.reject(error.toString(), error);
            }
        });
    }

    private File fileOf(PluginCall call) {
        return new File(getContext().getCacheDir(), call.getString("file"));
    }

    private JSObject exchange(PluginCall call) throws IOException {
        int timeout = call.getInt("timeout");
        HttpURLConnection connection = (HttpURLConnection) new URL(call.getString("url")).openConnection();
        connection.setConnectTimeout(timeout);
        // The connection's own limit begins anew with each piece of the answer, and sending has none.
        Future<?> end = clock.schedule(connection::disconnect, timeout, TimeUnit.MILLISECONDS);
        try {
            connection.setRequestMethod(call.getString("method"));
            JSObject headers = call.getObject("headers");
            for (Iterator<String> names = headers.keys(); names.hasNext(); ) {
                String name = names.next();
                connection.setRequestProperty(name, headers.getString(name));
            }
            String body = call.getString("body");
            if (body != null) {
                connection.setDoOutput(true);
                try (OutputStream stream = connection.getOutputStream()) {
                    stream.write(Base64.decode(body, Base64.DEFAULT));
                }
            }
            String file = call.getString("file");
            if (file != null) {
                uploads.put(file, connection);
                connection.setDoOutput(true);
                connection.setFixedLengthStreamingMode(fileOf(call).length());
                try (InputStream from = new FileInputStream(fileOf(call)); OutputStream to = connection.getOutputStream()) {
                    byte[] piece = new byte[1 << 18];
                    long sent = 0;
                    for (int length; (length = from.read(piece)) > 0; ) {
                        to.write(piece, 0, length);
                        notifyListeners("sent", new JSObject().put("file", file).put("bytes", sent += length));
                        end.cancel(false);
                        end = clock.schedule(connection::disconnect, timeout, TimeUnit.MILLISECONDS);
                    }
                }
            }
            int status = connection.getResponseCode();
            try (InputStream stream = status < 400 ? connection.getInputStream() : connection.getErrorStream()) {
                return new JSObject().put("status", status).put("text", stream == null ? "" : HttpRequestHandler.readStreamAsString(stream));
            }
        } finally {
            end.cancel(false);
        }
    }
}
