/*
 * Exercises `useSecret` inside a real navigation container, because the hook depends on whether
 * its page is in front. `proof` stands for the proof: `ask` subscribes to it by pressing the text,
 * and `answer` emits the card whenever a test wants it. `leave` and `goBack` move between two
 * pages of a stack that keeps the first one mounted, so a hidden number was really forgotten and
 * not just unmounted.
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
import { client } from '@/network/query/cache';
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

const proof = new Subject<CardDetails>();
const Page = () => {
  const { secret, reveal } = useSecret<CardDetails>();
  return <Text onPress={() => reveal(proof)}>{secret?.card_number ?? 'hidden'}</Text>;
};
const ask = () => fireEvent.click(screen.getByText('hidden'));
const answer = () => act(() => proof.next(details));
const open = () =>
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

test('a number is seen while its page is in front, and is nowhere afterwards', () => {
  open();
  ask();
  answer();
  expect(screen.getByText(number)).toBeTruthy();
  // Collects the places where a secret could outlive its page: navigation state, cached responses,
  // local storage and the address.
  const kept = () =>
    JSON.stringify([
      navigationContainerRef.getRootState(),
      client
        .getQueryCache()
        .getAll()
        .map(({ state }) => state.data),
      Object.entries(localStorage),
      location.href,
    ]);
  expect(kept()).not.toContain(number);
  leave();
  act(goBack);
  expect(screen.getByText('hidden')).toBeTruthy();
  expect(document.body.innerHTML + kept()).not.toContain(number);
});

test('it may arrive while the pages of the proof still close, but waits for nobody', () => {
  vi.useFakeTimers();
  open();
  ask();
  leave();
  answer();
  act(goBack);
  expect(screen.getByText(number)).toBeTruthy();
  leave();
  act(goBack);
  // The click needs the text `hidden`, so it also proves that leaving has cleared the first
  // number.
  ask();
  leave();
  answer();
  act(() => void vi.advanceTimersByTime(2000));
  act(goBack);
  expect(screen.getByText('hidden')).toBeTruthy();
});

test('it is not there any more when the app comes back after its timers stood still', () => {
  vi.useFakeTimers();
  open();
  ask();
  leave();
  answer();
  // Moves the clock without running timers, so only the comparison of times on return can clear
  // the number.
  vi.setSystemTime(Date.now() + hour);
  act(goBack);
  expect(screen.getByText('hidden')).toBeTruthy();
});
