package br.com.torvale.shop;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
