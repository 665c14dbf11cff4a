import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { PublishedBot } from '@/bot/published/publishedBot';
import type { RankPeriod } from '@/bot/published/rankings/recentRanking';
import type { BotCreateSource } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Bonus } from '@/rewards/bonuses/bonuses';
import type { HedgeActivity, RiskLessConfig } from './preset/riskLessActivity';
import type { BotSeed } from './seed';

/** Parameters of the page for a new bot. Links can set only `botType`, `shareId` and `pair`, as listed in `src/bot/area.ts`. */
export interface CreateBotParams {
  /** Initial settings of the form, copied from another bot. Created by `createFromSeed`. */
  params?: { type: string; value: BotSeed };
  /** For links, instead of all other parameters: id of a shared bot, from which the page creates `params`. */
  shareId?: string;
  /** The user's lead bot, if the new bot becomes a part of it. Despite the name, nothing is copied from it. */
  copyBot?: { id: string; orderType: string };
  /** Key of the bot kind in `botKinds`, such as "grid_v5". */
  botType?: string;
  /** Where the user opened the form. Sent with the new bot. */
  botCreateSource?: keyof typeof BotCreateSource;
  /** For the form of a specific kind. */
  botParams?: {
    /** For moon grids, which have preset settings. `submitReport.key`: name of the analytics event for the creation. */
    moon?: { disableQuoteChange?: boolean; submitReport?: { key: string } };
    /** On-chain pair, as the list of pairs may lack it. */
    meme?: { symbolInfo: ExchangeSymbol };
    /** The user chooses the pair among on-chain coins. "Snarlow" is the server's name for their market. */
    isSnarlow?: boolean;
    /** Signal that a smart copy follows, with the stops that its expert suggests. */
    strategy?: { id: string; takeProfit?: unknown; stopLoss?: unknown; isCompounding?: boolean };
    /** Bonus that pays for a futures grid. */
    bonusInfo?: Bonus;
    /** Campaign with a preset bot. */
    activity?: RiskLessConfig;
    /** Campaign with a preset hedge. */
    hedgeActivity?: HedgeActivity;
    /**
     * Another user's bot, from a ranking or for a copy that a bonus pays for. Shown above the form with its owner. `params` contains
     * its settings, which the user can't change.
     */
    rankedBot?: PublishedBot;
    /** Profit of `rankedBot` in the ranking of a period, as a fraction: 0.05 is 5%. */
    rankedReturn?: { gain: number; period: RankPeriod };
    /** Set for on-chain grids, but not used by any form. */
    subBotType?: string;
  };
  /** Opens the field for the stop-loss at first. */
  opensStopLoss?: boolean;
  /** Page that opened this one, for analytics. */
  from?: string;
  /** Initial pair, unless `params` contains a bot. */
  initSymbol?: { base: string; quote: string };
  /** Current pair of the form, such as "ETH/USDT". Kept in the address, to restore it after a reload. */
  pair?: string;
  initTrend?: GridFuturesTrend;
  /** The user can't change the pair. */
  disabledChangeSymbol?: boolean;
  /** The user can't change the direction, `initTrend`. */
  disableTrend?: boolean;
  /** `hedging` preselects a hedged grid instead of `initTrend`. */
  createOrderCustomType?: 'normal' | 'hedging';
  /** Unit of the investment in copied settings. Not used by any form. */
  AIParams?: { unit?: string };
}
