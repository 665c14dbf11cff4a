import type { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { PublishedBot } from '@/bot/published/publishedBot';
import type { RankPeriod } from '@/bot/published/rankings/recentRanking';
import type { BotCreateSource } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Bonus } from '@/rewards/bonuses/bonuses';
import type { HedgeActivity, RiskLessConfig } from './readyMade/riskLessActivity';
import type { BotSeed } from './seed';

/** What the page of a new bot is opened with. Only `botType`, `shareId` and `pair` can come from outside the app. */
export interface CreateBotParams {
  /** Of a bot that somebody has shared by a link: the new one begins with its settings. */
  shareId?: string;
  /** The key of the kind. */
  botType?: string;
  botCreateSource?: keyof typeof BotCreateSource;
  /** For the form of the kind alone. */
  botParams?: {
    moon?: { disableQuoteChange?: boolean; submitReport?: { key: string } };
    meme?: { symbolInfo: ExchangeSymbol };
    isSnarlow?: boolean;
    subBotType?: string;
    /** Whose signals a smart copy follows, with the stops that its expert proposes. */
    strategy?: { id: string; takeProfit?: unknown; stopLoss?: unknown; isCompounding?: boolean };
    /** What pays for a futures grid. */
    bonusInfo?: Bonus;
    /** What offers it ready-made. */
    activity?: RiskLessConfig;
    hedgeActivity?: HedgeActivity;
    /** Somebody's bot that is started as it stands. */
    ranked?: PublishedBot;
    /** What a ranking of one period says that it has gained. */
    rankedFor?: { gain: number; period: RankPeriod };
  };
  /** A bot to begin with. */
  params?: { type: string; value: BotSeed };
  AIParams?: { unit?: string };
  /** The page that has opened this one. */
  from?: string;
  initSymbol?: { base: string; quote: string };
  /** What the form stands on, such as "ETH/USDT", for the page's own address: a reload brings it back. */
  pair?: string;
  initTrend?: GridFuturesTrend;
  disabledChangeSymbol?: boolean;
  disableTrend?: boolean;
  createOrderCustomType?: 'normal' | 'hedging';
  /** The copy bot that the new one will follow. */
  copyBot?: { id: string; orderType: string };
}
