import { expect, test, vi } from 'vitest';
import { interceptorSwitchRoot } from './interceptorSwitchRoot';
import { homeMainData, updateHomeMainName } from './openHome';

test('keeps the readiness of the home page if only its name changes, and ignores calls without a name', () => {
  updateHomeMainName(undefined, true);
  expect(homeMainData.read()).toEqual({ switchReady: false });
  updateHomeMainName('main', true);
  updateHomeMainName('TrelmMain');
  expect(homeMainData.read()).toEqual({ name: 'TrelmMain', switchReady: true });
});

test('switches between the two home pages, and passes other pages on', () => {
  const callback = vi.fn();
  interceptorSwitchRoot('AppAbout', callback);
  expect(callback).toHaveBeenCalledOnce();
  interceptorSwitchRoot('main', callback);
  expect(homeMainData.read().name).toBe('main');
  interceptorSwitchRoot('TrelmMain', callback);
  expect(homeMainData.read().name).toBe('TrelmMain');
  expect(callback).toHaveBeenCalledOnce();
});
