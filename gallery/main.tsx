/*
 * Starts the component gallery in the browser and mounts it in the page's `#root` element. Setup
 * runs from top to bottom before anything renders: theme, network dependencies, language, then
 * texts. The hosts for sheets, overlays, toasts and progress are siblings of the navigator, not
 * parts of a screen.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { AppRegistry, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { initAppLang } from '@/base/texts/initAppLang';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { useLocale } from '@/base/texts/translate';
import { initThemeData } from '@/base/theme/themeSlice';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { ProgressHost } from '@/component/progress/ProgressHost';
import { SheetHost } from '@/component/sheet/SheetHost';
import { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
import { ToastHost } from '@/component/toast/ToastHost';
import { serverOrigin } from '@/platform/build/serverOrigin';
import { setDependenciesForTests } from '../src/network/dependency/setDependenciesForTests';
import { GalleryPage } from './GalleryPage';

const Stack = createNativeStackNavigator();

/**
 * The hosts stay inside `SafeAreaProvider`, so that what they render can read the insets too.
 */
const Gallery = () => (
  // Logical styles such as `marginStart` follow the language of the element. The types of `View` lack `lang`.
  <View {...{ lang: useLocale() }} style={{ flex: 1 }}>
    <SafeAreaProvider>
      <NavigationContainer documentTitle={{ enabled: false }}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          <Stack.Screen name="Gallery" component={GalleryPage} />
        </Stack.Navigator>
      </NavigationContainer>
      <SheetHost />
      <StackCenterSheet />
      <OverlayHost />
      <ToastHost />
      <ProgressHost />
    </SafeAreaProvider>
  </View>
);

initThemeData();
setDependenciesForTests(serverOrigin() ?? '');
// These awaits hold back the registration below. If one rejects, the module stops here and nothing
// is mounted.
await initAppLang();
await loadAllTexts();
AppRegistry.registerComponent('gallery', () => Gallery);
// The name must equal the registered one, and `#root` must already exist when this line runs.
AppRegistry.runApplication('gallery', { rootTag: document.querySelector('#root') });
