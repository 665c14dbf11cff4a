// Creates many simulated bots to test long lists.

import { hour } from '../../core/spans';
import { requirePair } from '../core';
import type { Exchange } from '../exchange';
import { houseAccount } from '../ledger';
import { money } from '../money';
import { botsInRanking, rankedId } from './rankedGrids';

const coins = ['BTC', 'ETH', 'SOL', 'XRP', 'BNB', 'DOGE', 'ADA', 'AVAX', 'LINK', 'LTC'];
const adjectives = ['Early', 'Quiet', 'Steady', 'Bright', 'Patient', 'Northern', 'Second', 'Little'];
const nouns = ['harbour', 'orchard', 'lantern', 'meadow', 'compass', 'ferry', 'workshop'];

/** Creates `count` more shared grids of the users in the ranking, started within the last two days, to test long lists. */
export const playCrowd = (exchange: Exchange, count: number) => {
  const { events, holdings, ledger, market } = exchange;
  // Read before the replay, so that all start times count back from the same moment.
  const end = events.now();
  events.replayPast(end - 48 * hour, () => {
    for (let i = 0; i < count; i += 1)
      // Each starts between 3 and 48 hours ago.
      events.at(end - (3 + ((i * 37) % 449) / 10) * hour, () => {
        const leaderIndex = i % botsInRanking.length;
        const userId = rankedId(leaderIndex);
        const pair = requirePair(exchange, coins[i % coins.length] ?? 'BTC', 'USDT');
        // Runs at the bot's own start time, so the range is centred on the price of that moment.
        const price = market.price(pair, events.now());
        // From 0.05 to 0.29: with `i` = 8 and a price of 100, the grid spans 71 to 129.
        const width = 0.05 + (i % 9) * 0.03;
        // Covers the investment below, which is 900 at most (`i` % 8 = 7).
        ledger.move(houseAccount, `${userId}/spot`, 'USDT', money(1000), 'deposit');
        const holding = holdings.create(userId, 'grid_v5', {
          base: pair.base,
          quote: pair.quote,
          bot_name: `${adjectives[i % adjectives.length]} ${nouns[i % nouns.length]} ${i + 1}`,
          top: (price * (1 + width)).toFixed(pair.decimals),
          bottom: (price * (1 - width)).toFixed(pair.decimals),
          row: 10,
          grid_type: 'geometric',
          earn_coin: 'USDT',
          quote_total_investment: String(200 + (i % 8) * 100),
        });
        const settings = { nickname: botsInRanking[leaderIndex]?.nickname, share_ratio: '0', fee_rate: '0' };
        holding.share = { id: `crowd${i + 1}`, settings, isListed: true };
      });
  });
};
