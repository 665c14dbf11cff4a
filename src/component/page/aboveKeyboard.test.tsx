import { act, fireEvent, render, screen } from '@testing-library/react';
import { Keyboard, TextInput, View } from 'react-native';
import { expect, test, vi } from 'vitest';
import * as places from '@/platform/page/placeInWindow';

test('room is made for the keyboard once, by whoever is typed into, also where it was open before', async () => {
  vi.spyOn(places, 'placeInWindow').mockImplementation((_view, tell) => tell(0, 100, 400, 700));
  const listeners: [name: string, listener: (event: object) => void][] = [];
  vi.spyOn(Keyboard, 'addListener').mockImplementation((name, listener) => {
    listeners.push([name, listener as never]);
    return { remove: () => {} } as never;
  });
  Object.assign(Keyboard, { scheduleLayoutAnimation: vi.fn() });
  const tell = (event: string) =>
    act(() => {
      for (const [name, listener] of listeners)
        if (name === event) listener({ endCoordinates: { screenY: 500, height: 400 } });
    });
  const { AboveKeyboard } = await import('./AboveKeyboard.tsx');
  tell('keyboardDidShow');
  render(
    <AboveKeyboard>
      <AboveKeyboard>
        <View testID="page">
          <TextInput aria-label="Amount" />
        </View>
      </AboveKeyboard>
    </AboveKeyboard>,
  );
  const room = () => screen.getByTestId('page').nextElementSibling?.getAttribute('style');
  expect(room()).toBeUndefined();
  fireEvent.focus(screen.getByRole('textbox'));
  expect(room()).toBe('height: 300px;');
  tell('keyboardDidHide');
  expect(room()).toBeUndefined();
  tell('keyboardDidShow');
  expect(room()).toBe('height: 300px;');
});
