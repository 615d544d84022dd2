package app.vornex.merchant;

import android.Manifest;
import android.net.Uri;
import android.webkit.PermissionRequest;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import ee.forgr.capacitor_inappbrowser.CapgoInAppBrowserPlugin;
import java.util.Set;
import java.util.concurrent.ConcurrentHashMap;

/**
 * The web views for our own web pages. The plug-in lets any page film that one of their links leads to, without asking
 * the user: here only pages from where the app has opened one do.
 */
@CapacitorPlugin(
    name = "CapgoInAppBrowser",
    permissions = {
        @Permission(alias = "camera", strings = { Manifest.permission.CAMERA }),
        @Permission(alias = "microphone", strings = { Manifest.permission.RECORD_AUDIO }),
        @Permission(alias = "storage", strings = { Manifest.permission.READ_EXTERNAL_STORAGE })
    }
)
public class WebPages extends CapgoInAppBrowserPlugin {

    private final Set<String> origins = ConcurrentHashMap.newKeySet();

    @Override
    @PluginMethod
    public void openWebView(PluginCall call) {
        String url = call.getString("url");
        if (url != null) origins.add(originOf(Uri.parse(url)));
        super.openWebView(call);
    }

    @Override
    public void handleCameraPermissionRequest(PermissionRequest request) {
        if (mayFilm(request)) super.handleCameraPermissionRequest(request);
        else request.deny();
    }

    @Override
    public void handleMicrophonePermissionRequest(PermissionRequest request) {
        if (mayFilm(request)) super.handleMicrophonePermissionRequest(request);
        else request.deny();
    }

    /** Photos for a page's file field are taken in the phone's own camera app: there the plug-in itself asks, as a file. */
    private boolean mayFilm(PermissionRequest request) {
        Uri origin = request.getOrigin();
        return "file".equals(origin.getScheme()) || origins.contains(originOf(origin));
    }

    private static String originOf(Uri address) {
        return address.getScheme() + "://" + address.getAuthority();
    }
}
