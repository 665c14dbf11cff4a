import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import { serverOrigin } from '@/platform/build/serverOrigin';

interface Props {
  siteKey: string;
  lang: string;
  /** Shown until the widget is loaded. */
  loading: ReactElement;
  /** A token, or "cancel", "error" or "expired". */
  onMessage: (data: string) => void;
}

/** Escapes "<", so that the value can't end the script. */
const inScript = (value: unknown) => JSON.stringify(value).replaceAll('<', String.raw`\u003c`);

/** Page that loads the service's script, which then calls `start`. */
const pageOf = (script: string, siteKey: string, lang: string) => `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<body style="background: transparent"><div id="widget"></div>
<script>
  function tell(data) { window.ReactNativeWebView.postMessage(data); }
  function start() {
    hcaptcha.render('widget', {
      sitekey: ${inScript(siteKey)},
      size: 'invisible',
      callback: tell,
      'close-callback': function () { tell('cancel'); },
      'error-callback': function () { tell('error'); },
      'expired-callback': function () { tell('expired'); },
      'chalexpired-callback': function () { tell('expired'); },
    });
    hcaptcha.execute();
  }
  var loader = document.createElement('script');
  loader.src = ${inScript(`${script}?render=explicit&onload=start&hl=${encodeURIComponent(lang)}`)};
  loader.onerror = function () { tell('error'); };
  document.body.append(loader);
</script>`;

/** Address of the widget's script, from the build settings. */
const script = process.env.EXPO_PUBLIC_HCAPTCHA_SCRIPT;

/**
 * Has an origin of its own, as the service's script could otherwise read the storage of the exchange's pages. It is a subdomain,
 * as the service can limit a site key to one domain. `incognito`: subdomains could share cookies.
 */
const Widget = ({ siteKey, lang, loading, onMessage }: Props) => (
  <WebView
    source={{
      html: pageOf(script ?? '', siteKey, lang),
      baseUrl: serverOrigin()?.replace('://', '://captcha.'),
    }}
    incognito
    originWhitelist={['*']}
    startInLoadingState
    renderLoading={() => loading}
    onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
    onError={() => onMessage('error')}
    style={styles.widget}
  />
);

/** Widget of the captcha service. Undefined if the build has no address for it. */
export const CaptchaWidget = script ? Widget : undefined;

const styles = StyleSheet.create({ widget: { flex: 1, backgroundColor: 'transparent' } });
