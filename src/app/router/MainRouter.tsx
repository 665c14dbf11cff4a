import { DarkTheme, DefaultTheme, NavigationContainer } from '@react-navigation/native';
import { View } from 'react-native';
import { accountInfo } from '@/account/state/accountInfo';
import { useAppHook } from '@/app/afterStart/useAppHook';
import { NotFoundPage } from '@/app/page/NotFoundPage';
import { StartingView } from '@/app/start/StartingView';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { navigationContainerRef, type StackParams } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useTheme } from '@/base/theme/styles';
import { blockLastPress } from '@/component/button/guardedPress';
import { userChange$ } from '@/network/user/userChange';
import { restorePageFocus } from '@/platform/page/pageFocus';
import { createPageStack } from '@/platform/page/pageNavigators';
import { setPageTitle } from '@/platform/page/pageTitle';
import { linking } from './addresses';
import { HooksHolderView } from './HooksHolderView';
import { keepOnlyAddressParams } from './keepOnlyAddressParams';
import { createLoginGate } from './loginGate';
import { MainTabs } from './MainTabs';
import { stackPages } from './pages';
import { useArePagesReady } from './useArePagesReady';

const Stack = createPageStack<StackParams>();
/** Opens the sign-in page when a guest requests a private page. */
const loginGate = createLoginGate(() => Boolean(accountInfo.read().userId));

// Pages of the previous user must not be reachable by the browser's forward button.
userChange$.subscribe(() => {
  import('@/platform/page/forwardHistory')
    .then(({ discardForwardHistory }) => discardForwardHistory())
    .catch(() => {});
});
// After a sign-out, open pages lose their private parameters.
keepOnlyAddressParams();

/** Restores the keyboard focus when the user returns to a page, for which it compares the keys of open pages. */
const returnFocus = restorePageFocus(() => {
  const state = navigationContainerRef.isReady() ? navigationContainerRef.getRootState() : undefined;
  return state?.routes.slice(0, state.index + 1).map(({ key }) => key) ?? [];
});

const systemFont = { fontFamily: 'System', fontWeight: '400' } as const;
const fonts = {
  regular: systemFont,
  medium: systemFont,
  bold: { ...systemFont, fontWeight: '600' },
  heavy: { ...systemFont, fontWeight: '600' },
} as const;

const Pages = () => {
  const theme = useTheme();
  const base = theme.isDark ? DarkTheme : DefaultTheme;
  return (
    <NavigationContainer
      ref={navigationContainerRef}
      linking={linking}
      onStateChange={() => {
        returnFocus();
        setPageTitle(BuildConfig.getAppShortName());
        // The second half of a double tap must not press a button of the new page.
        blockLastPress();
      }}
      // `false`: the focus isn't moved to the first page.
      onReady={() => setPageTitle(BuildConfig.getAppShortName(), false)}
      documentTitle={{ enabled: false }}
      theme={{ ...base, fonts, colors: { ...base.colors, background: theme.bg } }}
    >
      {/* Enables deep links, and shows offers such as a new version. Other tasks belong in the `afterStart` of their area. */}
      <HooksHolderView />
      {/* Only sheets, dialogs and toasts are outside of this element. */}
      <View role="main" style={{ flex: 1 }}>
        <Stack.Navigator
          initialRouteName={initialRouteNameInfo.homeMain}
          screenOptions={{ headerShown: false, orientation: 'portrait_up' }}
          UNSTABLE_router={loginGate}
        >
          <Stack.Screen name="main" component={MainTabs} />
          {Array.from(stackPages, ([name, { Page }]) => (
            <Stack.Screen key={name} name={name} component={Page} />
          ))}
          <Stack.Screen name="notFound" component={NotFoundPage} />
        </Stack.Navigator>
      </View>
    </NavigationContainer>
  );
};

/** Always the same element: otherwise, each change below would render all pages again. */
const pages = <Pages />;

export const MainRouter = () => {
  // Starts the background tasks of all areas.
  useAppHook();
  return useArePagesReady() ? pages : <StartingView />;
};
