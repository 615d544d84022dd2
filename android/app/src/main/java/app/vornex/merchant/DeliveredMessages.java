package app.vornex.merchant;

import android.content.BroadcastReceiver;
import android.content.Context;
import android.content.Intent;
import android.content.SharedPreferences;
import android.text.TextUtils;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.List;

/**
 * Remembers the messages that the push service delivers. Any app can start ours as if a message had been tapped, and so
 * can a link in a web view, but only the service may send to this receiver.
 */
public class DeliveredMessages extends BroadcastReceiver {

    static final String ID = "google.message_id";
    private static final String KEY = "ids";
    /** More than Android shows at a time. */
    private static final int KEPT = 200;

    @Override
    public void onReceive(Context context, Intent intent) {
        String id = intent.getStringExtra(ID);
        if (id == null) return;
        List<String> ids = read(context);
        ids.add(id);
        write(context, ids.subList(Math.max(0, ids.size() - KEPT), ids.size()));
    }

    /** Whether the message was delivered. It is forgotten then, because it can be tapped only once. */
    static boolean take(Context context, String id) {
        List<String> ids = read(context);
        if (!ids.remove(id)) return false;
        write(context, ids);
        return true;
    }

    private static SharedPreferences store(Context context) {
        return context.getSharedPreferences("delivered-messages", Context.MODE_PRIVATE);
    }

    private static List<String> read(Context context) {
        return new ArrayList<>(Arrays.asList(TextUtils.split(store(context).getString(KEY, ""), "\n")));
    }

    private static void write(Context context, List<String> ids) {
        store(context).edit().putString(KEY, TextUtils.join("\n", ids)).apply();
    }
}
