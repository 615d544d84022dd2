package app.vornex.merchant;

import android.content.Intent;
import android.os.Bundle;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebView;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.WebViewListener;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        bridgeBuilder.addWebViewListener(
            new WebViewListener() {
                /** A phone short of memory ends the pages' process, and would end the whole app with it. */
                @Override
                public boolean onRenderProcessGone(WebView webView, RenderProcessGoneDetail detail) {
                    recreate();
                    return true;
                }
            }
        );
        initialPlugins.add(WebPages.class); // after the plug-in that it replaces
        super.onCreate(savedInstanceState);
    }

    /** Takes an intent for a tapped message, and follows it, only if the push service has delivered that message. */
    @Override
    protected void onNewIntent(Intent intent) {
        String id = intent.getStringExtra(DeliveredMessages.ID);
        if (!DeliveredMessages.take(this, id)) intent.removeExtra(DeliveredMessages.ID);
        super.onNewIntent(intent);
    }
}
