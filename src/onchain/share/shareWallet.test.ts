// @vitest-environment happy-dom -- Node can't load Expo's packages.
import { expect, test, vi } from 'vitest';
import * as sharing from '@/component/toast/shareOrCopy';
import { shareWallet } from './shareWallet';

test('shares once after several quick taps, even if sharing ends immediately', async () => {
  vi.useFakeTimers();
  const share = vi.spyOn(sharing, 'shareOrCopy').mockResolvedValue();
  const tap = () => void shareWallet({ scene: 'my_wallet', title: 'Mine ', link: 'https://velkor.test' });
  for (let taps = 0; taps < 3; taps++) {
    tap();
    await vi.advanceTimersByTimeAsync(150);
  }
  expect(share.mock.calls).toEqual([['Mine #Trelm #Velkor\nhttps://velkor.test']]);
  // This makes it 550 milliseconds since the first tap. Further taps are ignored for 500.
  await vi.advanceTimersByTimeAsync(100);
  tap();
  expect(share).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
