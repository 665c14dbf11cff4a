import { StackActions } from '@react-navigation/native';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { centredText, centredTitle } from '@/account/views/centredTexts';
import { useAppActive } from '@/base/activity/useAppActive';
import { usePageFocused } from '@/base/activity/usePageActive';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Page } from '@/component/page/Page';
import { authenticatorStore, TOTP_SCHEME } from './authenticatorApp';
import { useInstalledApp } from './useInstalledApp';

const openStore = () => navigate('link', { url: authenticatorStore });
const bind = () => navigationContainerRef.dispatch(StackActions.replace('GoogleAuth'));

/** Asks users without an authenticator app to install one. Continues to the binding page as soon as one is found. */
export default function GAInstallPage() {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // The scheme is empty while the app is in the background, so the check is repeated when the user returns from the store.
  const isInstalled = useInstalledApp(useAppActive() ? TOTP_SCHEME : '');

  const isFocused = usePageFocused();
  useEffect(() => {
    if (isInstalled && isFocused) bind();
  }, [isInstalled, isFocused]);

  return (
    <Page title={st('authenticator_bind_title')}>
      <View style={style.content}>
        <ShieldCheck size={90} strokeWidth={1} color={theme.accent} />
        <Text role="heading" style={style.title}>
          {st('authenticator_install_title')}
        </Text>
        <Text style={style.text}>{st('authenticator_install_text')}</Text>
        <View style={style.buttons}>
          <VButton
            text={st('authenticator_get_app')}
            onPress={openStore}
            style={[style.button, style.store]}
            textStyle={{ color: theme.link }}
          />
          <VButton
            type={VButtonType.primary}
            text={st('authenticator_have_app')}
            // Skips the check, as the authenticator may be on another device.
            onPress={bind}
            style={style.button}
          />
        </View>
      </View>
    </Page>
  );
}

const styles = createStyles((t) => ({
  content: { alignItems: 'center', paddingHorizontal: 24, paddingTop: 48 },
  title: { ...centredTitle(t), marginTop: 24, fontWeight: '700' },
  text: { ...centredText(t), marginTop: 8 },
  buttons: { gap: 16, marginTop: 72 },
  button: { width: 240, minHeight: 46 },
  store: { borderWidth: 1, borderColor: t.velkor, backgroundColor: 'transparent' },
}));
