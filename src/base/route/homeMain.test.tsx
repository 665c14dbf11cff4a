import { expect, test, vi } from 'vitest';
import { interceptorSwitchRoot } from './interceptorSwitchRoot';
import { homeMainData, updateHomeMainName } from './openHome';

test('the home keeps whether it is ready until told, and ignores an empty name', () => {
  updateHomeMainName(undefined, true);
  expect(homeMainData.read()).toEqual({ switchReady: false });
  updateHomeMainName('main', true);
  updateHomeMainName('TrelmMain');
  expect(homeMainData.read()).toEqual({ name: 'TrelmMain', switchReady: true });
});

test('only the two homes are switched', () => {
  const callback = vi.fn();
  interceptorSwitchRoot('AppAbout', callback);
  expect(callback).toHaveBeenCalledOnce();
  interceptorSwitchRoot('main', callback);
  expect(homeMainData.read().name).toBe('main');
  interceptorSwitchRoot('TrelmMain', callback);
  expect(homeMainData.read().name).toBe('TrelmMain');
  expect(callback).toHaveBeenCalledOnce();
});
