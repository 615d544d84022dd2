package app.vornex.merchant;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
