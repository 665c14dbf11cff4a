/*
 * Renders pages in a real navigator for tests, then navigates to the one under test. The container
 * uses the app's own `navigationContainerRef`, so code that navigates through it works as in the
 * app.
 */
import { CommonActions, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ComponentType } from 'react';
import { navigationContainerRef } from '@/base/route/navigation';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { SheetHost } from '@/component/sheet/SheetHost';
import { ToastHost } from '@/component/toast/ToastHost';

/**
 * Created once outside the function, so that all renders share the same navigator component.
 */
const Stack = createNativeStackNavigator();

/** Opens the page `name` above the first one of `pages`, with hosts for sheets, alerts and toasts. Returns the simulated user. */
export const openPageForTests = async (
  pages: Record<string, ComponentType>,
  name: string,
  params?: object,
) => {
  // The navigator starts with the first entry of `pages`, as no initial route is named. The order
  // of the keys therefore decides what lies below the tested page.
  render(
    <>
      <NavigationContainer ref={navigationContainerRef}>
        <Stack.Navigator screenOptions={{ headerShown: false }}>
          {Object.entries(pages).map(([key, Page]) => (
            <Stack.Screen key={key} name={key} component={Page} />
          ))}
        </Stack.Navigator>
      </NavigationContainer>
      <SheetHost />
      <OverlayHost />
      <ToastHost />
    </>,
  );
  // Needs the mounted container, so it follows `render`. `act` applies the resulting updates
  // before the test goes on.
  await act(async () => navigationContainerRef.dispatch(CommonActions.navigate(name, params)));
  return userEvent.setup();
};
