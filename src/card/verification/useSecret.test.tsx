/*
 * Mounts a page that uses `useSecret` in a stack navigator and checks when a card number is
 * visible and when it is gone. The tests request the secret by a click and decide themselves when
 * the response arrives, before or after the page is covered. Going back then shows whether the
 * secret was kept.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { Subject } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import type { CardDetails } from '@/card/terms';
import { hour } from '@/network/clock/spans';
import { queryClient } from '@/network/query/cache';
import { useSecret } from './useSecret';

const Stack = createNativeStackNavigator();
const number = '9999888877776666';
const details: CardDetails = {
  card_number: number,
  cvv: '321',
  expiry: '11/30',
  holder_name: 'Mira Tides',
  billing_address: '',
};

/**
 * A `Subject` doesn't replay values, so `requestSecret` has to come before `resolveSecret`, or the
 * response is lost.
 */
const response$ = new Subject<CardDetails>();
const Page = () => {
  const { secret, reveal } = useSecret<CardDetails>();
  return <Text onPress={() => reveal(response$)}>{secret?.card_number ?? 'hidden'}</Text>;
};
/**
 * `getByText` throws unless "hidden" is shown, so each request also proves that no secret is on
 * display.
 */
const requestSecret = () => fireEvent.click(screen.getByText('hidden'));
const resolveSecret = () => act(() => response$.next(details));
const openPage = () =>
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator>
        <Stack.Screen name="main" component={Page} />
        <Stack.Screen name="other">{() => null}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
  );
const leave = () => act(() => navigationContainerRef.navigate('other' as never));

afterEach(() => void vi.useRealTimers());

test('shows the card number only while its page is visible, and stores it nowhere', () => {
  openPage();
  requestSecret();
  resolveSecret();
  expect(screen.getByText(number)).toBeTruthy();
  // A function, since the stores are read twice: while the number is visible and after the page
  // was left.
  const storedData = () =>
    JSON.stringify([
      navigationContainerRef.getRootState(),
      queryClient
        .getQueryCache()
        .getAll()
        .map(({ state }) => state.data),
      Object.entries(localStorage),
      location.href,
    ]);
  expect(storedData()).not.toContain(number);
  leave();
  act(goBack);
  expect(screen.getByText('hidden')).toBeTruthy();
  // The markup is searched as well, because a number could remain in an element that isn't shown.
  expect(document.body.innerHTML + storedData()).not.toContain(number);
});

test('accepts a secret while the pages of the verification close, but drops it after a timeout', () => {
  // Set before the page opens, so that timers started by the hook run on the fake clock.
  vi.useFakeTimers();
  openPage();
  requestSecret();
  // Stands for the pages of the verification, which cover this one.
  leave();
  resolveSecret();
  act(goBack);
  expect(screen.getByText(number)).toBeTruthy();
  // Leaving the page clears the secret, so that it can be requested again.
  leave();
  act(goBack);
  requestSecret();
  leave();
  resolveSecret();
  // Longer than a hidden page keeps its secret.
  act(() => void vi.advanceTimersByTime(2000));
  act(goBack);
  expect(screen.getByText('hidden')).toBeTruthy();
});

test('drops the secret if timers were suspended in the background', () => {
  vi.useFakeTimers();
  openPage();
  requestSecret();
  leave();
  resolveSecret();
  // Moves the clock by an hour without firing any timer, unlike `advanceTimersByTime`. A timeout
  // alone would therefore leave the secret in place; the elapsed time has to count as well.
  vi.setSystemTime(Date.now() + hour);
  act(goBack);
  expect(screen.getByText('hidden')).toBeTruthy();
});
