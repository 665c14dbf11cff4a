import { WebView as PhoneWebView, type WebViewProps } from 'react-native-webview';
import { Constants } from './constants';

/** A page of another site inside the app. Developers can inspect it once they have turned that on. */
export const WebView = (props: WebViewProps) => (
  <PhoneWebView webviewDebuggingEnabled={Constants.devDebugWebviewEnable} {...props} />
);
