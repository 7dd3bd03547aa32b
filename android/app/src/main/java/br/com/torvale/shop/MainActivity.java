package br.com.torvale.shop;

import android.content.Intent;
import android.os.Bundle;
import androidx.core.view.WindowCompat;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // Android may end the app in the background. When the customer returns, Android repeats the link that opened the app.
        // Remove this link, otherwise its page would open again, and a partner's old link would count as a new click.
        boolean isFromHistory = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || isFromHistory) setIntent(new Intent());

        registerPlugin(PhoneHttp.class);
        registerPlugin(PhoneGallery.class);
        super.onCreate(savedInstanceState);
        // The pages leave space for the system bars, so the web view must reach behind them. From Android 15 on, it does anyway.
        WindowCompat.setDecorFitsSystemWindows(getWindow(), false);
    }
}
