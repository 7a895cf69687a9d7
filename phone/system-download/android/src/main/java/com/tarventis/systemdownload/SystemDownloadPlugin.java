package com.tarventis.systemdownload;

import android.Manifest;
import android.app.DownloadManager;
import android.content.Context;
import android.net.Uri;
import android.os.Build;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import java.io.File;

/** Android's own download service; its TypeScript side is src/platform/system-download.ts. */
@CapacitorPlugin(
    name = "SystemDownload",
    permissions = @Permission(alias = "storage", strings = { Manifest.permission.WRITE_EXTERNAL_STORAGE })
)
public class SystemDownloadPlugin extends Plugin {

    /** From Android 10 on an app writes its own files without asking. */
    @Override
    @PluginMethod
    public void requestPermissions(PluginCall call) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) super.requestPermissions(call);
        else call.resolve(new JSObject().put("storage", "granted"));
    }

    @PluginMethod
    public void clear(PluginCall call) {
        File folder = getContext().getExternalFilesDir(call.getString("folder"));
        if (folder != null) delete(folder);
        call.resolve();
    }

    /** Folders stay: the web view and other services keep theirs there. */
    @PluginMethod
    public void clearCache(PluginCall call) {
        File[] loose = getContext().getCacheDir().listFiles(File::isFile);
        if (loose != null) for (File one : loose) one.delete();
        call.resolve();
    }

    @PluginMethod
    public void start(PluginCall call) {
        try {
            DownloadManager.Request request = new DownloadManager.Request(Uri.parse(call.getString("url")))
                .setTitle(call.getString("title"))
                .setMimeType(call.getString("mimeType"))
                .setNotificationVisibility(DownloadManager.Request.VISIBILITY_VISIBLE_NOTIFY_COMPLETED)
                .setDestinationInExternalFilesDir(getContext(), call.getString("folder"), call.getString("fileName"));
            ((DownloadManager) getContext().getSystemService(Context.DOWNLOAD_SERVICE)).enqueue(request);
            call.resolve();
        } catch (RuntimeException failure) {
            call.reject("The download could not be started", failure);
        }
    }

    private static void delete(File file) {
        File[] inside = file.listFiles();
        if (inside != null) for (File one : inside) delete(one);
        file.delete();
    }
}
