package app.quelmar;

import android.view.View;
import android.view.ViewGroup;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.BridgeWebChromeClient;

public class MainActivity extends BridgeActivity {

    @Override
    protected void load() {
        super.load();
        // Capacitor's own leaves the full screen at once, and with it every video.
        bridge.getWebView().setWebChromeClient(new BridgeWebChromeClient(bridge) {
            private View video;

            @Override
            public void onShowCustomView(View view, CustomViewCallback callback) {
                video = view;
                ((ViewGroup) getWindow().getDecorView()).addView(view);
            }

            @Override
            public void onHideCustomView() {
                ((ViewGroup) getWindow().getDecorView()).removeView(video);
            }
        });
    }
}
