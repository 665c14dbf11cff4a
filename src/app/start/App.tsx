import { useEffect, useState } from 'react';
import { StatusBar, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { DeviceInfoProvider } from '@/account/verification/deviceInfo/DeviceInfoContext';
import { useLocale } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { ProgressHost } from '@/component/progress/ProgressHost';
import { SheetHost } from '@/component/sheet/SheetHost';
import { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
import { ToastHost } from '@/component/toast/ToastHost';
import { Constants } from '@/platform/constants';
import { serverOrigin } from '@/platform/serverOrigin';
import { FPSShowView } from '../debug/FPSShowView';
import { MissingSettingPage } from '../page/MissingSettingPage';
import { MainRouter } from '../router/MainRouter';
import { Android15SafeArea } from './Android15SafeArea';
import { startApp } from './startApp';

const started = startApp();

export const App = () => {
  const { isDark } = useTheme();
  const locale = useLocale();
  const [isStarted, setStarted] = useState(false);
  useEffect(() => {
    void started.then(() => setStarted(true));
  }, []);
  if (!isStarted) return null;
  return (
    // Styles that tell start and end follow the language of the view around them.
    <View {...{ lang: locale }} style={{ flex: 1 }}>
      <SafeAreaProvider>
        <DeviceInfoProvider>
          <StatusBar barStyle={isDark ? 'light-content' : 'dark-content'} />
          {serverOrigin() ? <MainRouter /> : <MissingSettingPage name="EXPO_PUBLIC_SERVER_ORIGIN" />}
          <Android15SafeArea />
          <SheetHost />
          <StackCenterSheet />
          <OverlayHost />
          <ToastHost />
          <ProgressHost />
          {Constants.debugSettingEnabled && <FPSShowView />}
        </DeviceInfoProvider>
      </SafeAreaProvider>
    </View>
  );
};
