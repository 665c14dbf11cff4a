import type { Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { Exits } from '@/futures/exits/exit';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { type InvestmentSource, sourceFields } from '@/futures/open/investmentSource';
import type { NewPosition } from '@/futures/open/oneClick/openOneClick';
import type { BBOTier } from '@/futures/terms/bboTiers';
import { chaseLimitOf } from '@/futures/terms/bookLevel';
import { isWaitingMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '@/order/terms';
import type { OpeningEntry } from './openingEntry';

/** What a form contains, and how it reacts to the outcome. */
export interface EnteredOpening {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as displayed: coin-margined pairs are inverted. Entered prices and `latestPrice` refer to it. */
  displayedPair: ExchangeSymbol;
  entry: OpeningEntry;
  /** Amounts entered by the user. `reverseMargin` is additional margin, which only moves the liquidation price away. */
  investInfo: InvestInfo;
  leverage: number;
  exits: Exits;
  source: InvestmentSource;
  /** Balance for the investment, in the quote coin. */
  available: string;
  /** Maximum slippage of a side as a share of the price. */
  slippageOf: (side: CustomOrderSide) => string;
  /** Market price as displayed. */
  latestPrice?: number;
  /** The order book level that sets the price instead of the user. */
  level?: { tier: BBOTier; priceOf: (side: CustomOrderSide) => string | undefined };
  /** Returns an error text if the exits don't fit a side, optionally at another entry price. */
  exitProblem: (side: CustomOrderSide, at?: string) => string | undefined;
  /** Changes the form. Undefined if it has only one mode. */
  change?: (part: Partial<OpeningEntry>) => void;
  /** The position to copy, and its owner's share of the profit: 0.1 is 10 %. */
  leader?: { id: string; share: number; isLeaderShareUnchanged: () => Observable<boolean> };
  /** Clears the form after an accepted or unknown outcome, so that a second tap can't send the same again. */
  clearForm?: (outcome: ChangeOutcome) => void;
  onOpened: () => void;
}

/** The position that the form describes for a side, in displayed values. */
export const positionOf = (opening: EnteredOpening, side: CustomOrderSide): NewPosition => {
  const { symbol, displayedPair, entry, investInfo, leverage, exits, source, available, level, leader } =
    opening;
  const { mode, chase } = entry;
  const enteredPrice = isWaitingMode(mode) ? entry.price : undefined;
  const price = level ? level.priceOf(side) : enteredPrice;
  const tier = level?.tier;
  const isChasing = tier !== undefined && chase.isOn;
  // A chasing order follows the best prices of the order book, but not beyond this one.
  const farthest = isChasing && price ? chaseLimitOf(chase, side, price, displayedPair.precision) : undefined;
  return {
    symbol,
    side,
    leverage,
    investInfo,
    available,
    mode,
    price,
    isPostOnly: mode === 'Limit' && !level && entry.isPostOnly,
    isPriceSuggested: !entry.isPriceChosen,
    level: tier && { tier, isChasing, farthest },
    exits,
    slippage: mode === 'OneClick' ? opening.slippageOf(side) : undefined,
    key_id: accountInfo.read().apiKey?.key_id,
    copy_from: leader?.id,
    ...sourceFields(source),
  };
};
