import { map } from 'rxjs';
import type { Question } from '@/network/query/cache';
import { numberOf } from '@/trade_api/orders/fields';
import { askPublic, type Named, publishedKey } from './record';
import { hosts } from '@/trade_api/requests';

/** What a published bot has gained of its investment since its start: 0.05 for 5%. */
export const publishedGain = (bot: Named): Question<number> => ({
  key: [...publishedKey(bot), 'gain'],
  ask: () =>
    askPublic(`${hosts().kolTApi}/trading_bot/overview`, bot).pipe(map(({ rota }) => numberOf(rota))),
});
