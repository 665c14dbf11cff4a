import type { LucideIcon } from 'lucide-react-native';
import type { PlainMessageId } from '@/base/texts/translate';
import type { BotType } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CreateBotParams } from './createParams';
import type { BotSeed } from './seed';
import type { StartBot } from './startBot';

/**
 * Initial pair of a form: the selected pair of a market, or a fixed one. "futures" has dollar-margined pairs only, "anyFutures"
 * also coin-margined ones.
 */
export type PairOf = 'spot' | 'futures' | 'anyFutures' | 'coinMargined' | { base: string; quote: string };

/** Properties of the form for a new bot. Another kind, pair or seed remounts it, which discards prices and amounts. */
export interface BotFormProps {
  kind: BotKind;
  /** Traded pair. Read its price with `latestPrice(symbol)` when the button is pressed. */
  symbol: ExchangeSymbol;
  /** Available balances of both coins. Undefined while loading, and without signing in. */
  funds?: { base: string; quote: string };
  /** Bot whose settings are the initial ones. */
  seed?: BotSeed;
  /** Parameters of the page that shows the form. */
  params: CreateBotParams;
  /** Opens the choice of another pair. Undefined if the pair is fixed. */
  onPick?: () => void;
  /** Checks, confirms and creates the bot. */
  start: StartBot;
}

/** Description of a bot kind that is available before its form in `screens/create/forms` is loaded. */
export interface BotKind {
  /** Name in pages and links. */
  key: string;
  /** Type of the created bot. */
  type: BotType;
  title: PlainMessageId;
  /** Short description. */
  text: PlainMessageId;
  icon: LucideIcon;
  pair: PairOf;
  /** Trades several coins, so no single pair is shown. */
  isBasket: boolean;
  /** Distinguishes kinds with the same type. Undefined for the kind that has all other bots of its type. */
  isKindOf: ((order: ExchangeOrder) => boolean) | undefined;
}
