import type { LucideIcon } from 'lucide-react-native';
import type { PlainMessageId } from '@/base/texts/translate';
import type { BotType } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CreateBotParams } from './createParams';
import type { BotSeed } from './seed';
import type { StartBot } from './startBot';

/**
 * Which pair a new bot opens with: the one that the user has selected in that market, or always the same. "futures" counts in
 * dollars; only "anyFutures" has pairs of both margins.
 */
export type PairOf = 'spot' | 'futures' | 'anyFutures' | 'coinMargined' | { base: string; quote: string };

/** What the page of a new bot hands to its form. A new kind, pair or seed makes a new form: nothing typed stays. */
export interface BotFormProps {
  kind: BotKind;
  /** The pair that is traded: the price now is `latestPrice(symbol)`, read when the button is pressed. */
  symbol: ExchangeSymbol;
  /** What the user can spend of its two coins; nothing while that isn't known, or for guests. */
  funds?: { base: string; quote: string };
  seed?: BotSeed;
  params: CreateBotParams;
  /** Opens the way to another pair, where there may be one: for pairs that can't have such a bot. */
  onPick?: () => void;
  /** Leads from the press of the button to the running bot. */
  start: StartBot;
}

/** All that the app knows of a kind of bot before its form, one of `screens/create/forms`, is loaded. */
export interface BotKind {
  /** What pages and links call it. */
  key: string;
  /** What the servers call it. */
  type: BotType;
  title: PlainMessageId;
  /** What it does for the user, in a line. */
  text: PlainMessageId;
  icon: LucideIcon;
  pair: PairOf;
  /** It trades several coins: a single pair would only mislead. */
  isBasket: boolean;
  /** Of several kinds with one type: whether a bot is of this one. */
  isKindOf: ((order: ExchangeOrder) => boolean) | undefined;
}
