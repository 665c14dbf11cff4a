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
  /** Id of a shared bot whose settings are used. */
  shareId?: string;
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
    /** The pair is chosen from on-chain coins. */
    isSnarlow?: boolean;
    /** Passed together with `isSnarlow`, but ignored by the form. */
    subBotType?: string;
    /** Signal that a smart copy follows, with the stops that its expert suggests. */
    strategy?: { id: string; takeProfit?: unknown; stopLoss?: unknown; isCompounding?: boolean };
    /** Bonus that pays for a futures grid. */
    bonusInfo?: Bonus;
    /** Campaign with a preset bot. */
    activity?: RiskLessConfig;
    /** Campaign with a preset hedge. */
    hedgeActivity?: HedgeActivity;
    /** Published bot that is started with the same settings. */
    copiedBot?: PublishedBot;
    /** Profit of that bot in the ranking of a period, as a fraction: 0.05 is 5%. */
    rankedReturn?: { gain: number; period: RankPeriod };
  };
  /** Bot whose settings are the initial ones. Created by `createFromSeed`. */
  params?: { type: string; value: BotSeed };
  /** Opens the field for the stop-loss at first. */
  opensStopLoss?: boolean;
  /** Ignored by the forms. */
  AIParams?: { unit?: string };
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
  /** Copy bot that the new bot belongs to. Ignored by the forms. */
  copyBot?: { id: string; orderType: string };
}
