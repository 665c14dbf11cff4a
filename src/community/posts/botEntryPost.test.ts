/*
 * Runs the query of a single feed entry against a mocked response and checks its title. The two
 * cases differ only in the author's id, which decides between the leader's and the copier's
 * wording.
 */
import { firstValueFrom, from, of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { botEntryPost } from './botEntryPost';

// The expected titles are real texts, so these must be loaded before each test.
beforeEach(async () => {
  setDependenciesForTests('http://127.0.0.1:9');
  await loadTexts();
});
afterEach(() => vi.restoreAllMocks());

test.each([
  ['the leader', '7', "Mira's bot has ended"],
  ['a copier', '8', "Mira's copy has ended"],
])(
  'the title of an entry that was opened by its link says that it is about %s',
  async (_, user_id, title) => {
    // The bot's `user_id` is the number 7 but the author's is the text "7": they match only if
    // both are compared in the same form.
    vi.spyOn(Network, 'get').mockReturnValue(
      of({
        feed_id: '1',
        action: 'close',
        user_id,
        nickname: 'Mira',
        trading_bot_data: { hm_order_id: '12', hm_order_type: 'grid_v5', user_id: 7 },
      }),
    );
    const post = await firstValueFrom(from(botEntryPost('1').queryFn()));
    // The name is isolated from the text around it by invisible marks.
    expect(post.title.replaceAll(/[\u2068\u2069]/g, '')).toBe(title);
  },
);
