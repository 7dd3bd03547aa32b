package br.com.torvale.shop;

import android.content.ContentResolver;
import android.content.ContentValues;
import android.net.Uri;
import android.os.Build;
import android.provider.MediaStore;
import android.provider.MediaStore.MediaColumns;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.OutputStream;
import java.util.Base64;

/** Saves pictures in the phone's gallery, because Android's share sheet can't. */
@CapacitorPlugin(name = "PhoneGallery")
public class PhoneGallery extends Plugin {

    @PluginMethod
    public void savePicture(PluginCall call) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) {
            call.reject("Before Android 10, this needs a permission");
            return;
        }
        ContentResolver gallery = getContext().getContentResolver();
        Uri picture = null;
        try {
            ContentValues details = new ContentValues();
            details.put(MediaColumns.DISPLAY_NAME, call.getString("name"));
            details.put(MediaColumns.MIME_TYPE, "image/png");
            details.put(MediaColumns.IS_PENDING, 1); // hides the picture until it is complete
            picture = gallery.insert(MediaStore.Images.Media.getContentUri(MediaStore.VOLUME_EXTERNAL_PRIMARY), details);
            try (OutputStream out = gallery.openOutputStream(picture)) {
                out.write(Base64.getDecoder().decode(call.getString("data")));
            }
            details.clear();
            details.put(MediaColumns.IS_PENDING, 0);
            gallery.update(picture, details, null, null);
            call.resolve();
        } catch (Exception error) {
            if (picture != null) gallery.delete(picture, null, null);
            call.reject(error.getLocalizedMessage());
        }
    }
}
