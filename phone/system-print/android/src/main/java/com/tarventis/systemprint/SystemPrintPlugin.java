package com.tarventis.systemprint;

import android.content.Context;
import android.content.pm.PackageManager;
import android.print.PrintAttributes;
import android.print.PrintManager;
import android.webkit.WebSettings;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Android's own print service; its TypeScript side is src/platform/printer.ts. */
@CapacitorPlugin(name = "SystemPrint")
public class SystemPrintPlugin extends Plugin {

    /** The document of the last job: the print service draws from it for as long as the job lasts. */
    private WebView document;

    @PluginMethod
    public void isAvailable(PluginCall call) {
        boolean available = getContext().getPackageManager().hasSystemFeature(PackageManager.FEATURE_PRINTING);
        call.resolve(new JSObject().put("available", available));
    }

    /** Draws an HTML document in a view of its own, in which no script runs, and opens the print dialog. */
    @PluginMethod
    public void print(PluginCall call) {
        getActivity().runOnUiThread(() -> {
            document = new WebView(getActivity());
            WebSettings settings = document.getSettings();
            settings.setJavaScriptEnabled(false);
            settings.setAllowFileAccess(false);
            settings.setAllowContentAccess(false);
            document.setWebViewClient(
                new WebViewClient() {
                    private boolean isPrinting;

                    @Override
                    public void onPageFinished(WebView view, String url) {
                        if (isPrinting) return;
                        isPrinting = true;
                        open(view, call);
                    }
                }
            );
            document.loadDataWithBaseURL(null, call.getString("html", ""), "text/html", "UTF-8", null);
        });
    }

    private void open(WebView view, PluginCall call) {
        try {
            String name = call.getString("name", "Document");
            PrintAttributes attributes = new PrintAttributes.Builder()
                .setMediaSize(PrintAttributes.MediaSize.ISO_A4.asPortrait())
                .setColorMode(PrintAttributes.COLOR_MODE_MONOCHROME)
                .build();
            ((PrintManager) getActivity().getSystemService(Context.PRINT_SERVICE)).print(
                name,
                view.createPrintDocumentAdapter(name),
                attributes
            );
            call.resolve();
        } catch (RuntimeException failure) {
            call.reject("The document could not be printed", failure);
        }
    }
}
