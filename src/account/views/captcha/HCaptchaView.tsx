import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn, ReduceMotion } from 'react-native-reanimated';
import { SandboxCaptcha } from '@/account/risk/askSandboxCaptcha';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { onBackButton } from '@/platform/page/backButton';
import { CaptchaWidget } from '@/platform/proof/captchaWidget';

interface Props {
  siteKey: string;
  lang: string;
  loadingColor: string;
  /** A token, or "cancel", "error" or "expired". */
  onMessage: (data: string) => void;
}

/**
 * Shows the captcha widget above all pages. Builds without the widget show a simulated captcha, which works only with the sandbox,
 * the simulated exchange. Releases without the widget never open this view: `hCaptchaRequest` throws an error before.
 */
export default function HCaptchaView({ siteKey, lang, loadingColor, onMessage }: Props) {
  useEffect(
    () =>
      onBackButton(() => {
        onMessage('cancel');
        return true;
      }),
    [onMessage],
  );
  // The sandbox accepts any token.
  if (!CaptchaWidget)
    return <SandboxCaptcha onPass={() => onMessage('sandbox')} onCancel={() => onMessage('cancel')} />;
  const loading = (
    <View style={styles.loading}>
      <LoadingRing size={32} color={loadingColor} />
    </View>
  );
  return (
    <Animated.View
      entering={FadeIn.duration(200).reduceMotion(ReduceMotion.System)}
      aria-modal
      style={styles.overlay}
    >
      <CaptchaWidget siteKey={siteKey} lang={lang} loading={loading} onMessage={onMessage} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, backgroundColor: '#ecf0f14d' },
  loading: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
