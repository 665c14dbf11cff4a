/*
 * Checks three selectors through what they render: the widths and checked state of title boxes,
 * the clicks on a drop-down menu, and the picture returned by the cancel icon hook. The hook test
 * changes theme and language through the app's own functions rather than through props, so its
 * steps build on each other.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Text } from 'react-native';
import { expect, test, vi } from 'vitest';
import { dispatch } from '@/base/store/store';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { changeTheme } from '@/base/theme/themeSlice';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { TitleSelector } from '@/component/spare/TitleSelector';
import { useCancelIcon } from '@/component/spare/useCancelIcon';
import { DropDownView } from './DropDownView';

// 100% ÷ count, minus 1% for the gap, rounded down.
test.each([
  [1, '99%'],
  [3, '32%'],
  [6, '15%'],
])('with %i options, each is %s wide, and an unknown key selects none', (count, width) => {
  // Keys run from 0 to `count` - 1, so the current key 99 matches no item.
  const items = Array.from({ length: count }, (_, key) => ({ key, name: `Box ${key}` }));
  render(<TitleSelector items={items} currentKey={99} onCurrentKeyChanged={() => {}} />);
  const boxes = screen.getAllByRole('radio');
  // Six options show the rounding: 100 / 6 - 1 is 15.67, which must become 15%, not 16%.
  expect(boxes.map((box) => box.style.width)).toEqual(items.map(() => width));
  expect(screen.queryAllByRole('radio', { checked: true })).toEqual([]);
});

test('a menu item acts once and closes the menu, and a disabled one does nothing', async () => {
  const onPress = vi.fn();
  const items = [
    { key: 'a', title: 'BTC', onPress },
    { key: 'b', title: 'ETH', onPress, disabled: true },
  ];
  render(
    <>
      <DropDownView label="Unit" dropDownItems={items}>
        <Text>BTC</Text>
      </DropDownView>
      <OverlayHost />
    </>,
  );
  // The items are looked up only after this click, and the first lookup waits for the menu to
  // appear.
  await userEvent.click(screen.getByRole('button', { name: 'Unit' }));
  // `pointerEventsCheck: 0` also clicks disabled items.
  await userEvent.click(await screen.findByRole('menuitem', { name: 'ETH' }), { pointerEventsCheck: 0 });
  // The disabled item comes first because choosing the other one closes the menu. Both share one
  // mock, so the single call expected below also rules out a late call from "ETH".
  expect(onPress).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('menuitem', { name: 'BTC' }), { pointerEventsCheck: 0 });
  expect(onPress).toHaveBeenCalledTimes(1);
  // Polls because the menu may disappear some time after the click.
  await expect.poll(() => screen.queryByRole('menuitem')).toBeNull();
});

test('the cancel icon depends on theme and language', () => {
  const { result } = renderHook(useCancelIcon);
  // `act` applies the resulting React updates before the next expectation reads `result.current`.
  const loadLanguage = (locale: string) => act(() => dispatch(LANGUAGE_LOADED, { locale, message: {} }));
  // Pictures for the light theme are named "white", those for the dark theme "black".
  loadLanguage('zh-TW');
  expect(result.current).toContain('grid_pro_cancel_tw_white');
  act(() => changeTheme('dark'));
  loadLanguage('de');
  // German gets the picture marked "en", whereas "zh-TW" has its own.
  expect(result.current).toContain('grid_pro_cancel_en_black');
  // The first expectation relies on the light theme without setting it, so the test ends with that
  // theme again.
  act(() => changeTheme('light'));
});
