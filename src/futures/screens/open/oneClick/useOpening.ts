import type { Observable } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isPriceOutOfTolerance } from '@/change/priceMoves';
import { useUnanswered } from '@/change/recovery/unanswered';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { toast } from '@/component/toast/toast';
import type { Exits } from '@/futures/exits/exit';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import { type InvestmentSource, sourceFields } from '@/futures/open/investmentSource';
import {
  dedupeKeyOf,
  type NewPosition,
  openingLockKey,
  openOneClick,
} from '@/futures/open/oneClick/openOneClick';
import { setLocalDefaultInvest, setLocalDefaultReverseMargin } from '@/futures/open/openingChoices';
import { checkBookLevel } from '@/futures/open/sharedPrices';
import { refreshInvestmentSources } from '@/futures/open/useInvestmentSource';
import { useLevelRows } from '@/futures/screens/bestPrice/useLevelRows';
import { useSlippageText } from '@/futures/screens/components/SlippageRow';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { reportOrOfferTopUp } from '@/futures/screens/open/reportOrOfferTopUp';
import { useTopUp } from '@/futures/screens/open/useTopUp';
import { warnOfFarPrice } from '@/futures/screens/open/warnOfFarPrice';
import type { BBOTier } from '@/futures/terms/bboTiers';
import { chaseLimitOf } from '@/futures/terms/bookLevel';
import { isWaitingMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import type { CustomOrderSide } from '@/order/terms';
import { confirmOrder } from '@/order/views/confirmOrder';
import { checkOpening, entryPriceOf, triggerSign } from './checkOpening';
import { type OpeningEntry, feeTypeOfOpening, toExchange } from './openingEntry';
import { modesBySource, orderModes } from './orderModes';
import { reportOpenedPosition } from './reportOpenedPosition';
import { useSourceText } from './SourceMenu';
import { useLiquidationOf } from './useLiquidationOf';

/** Alternatives that the slippage warning of a market order offers, by investment source. */
const saferModes = { own: ['oneClick', 'limit'], bonus: [], propTrading: ['limit'] } as const;

interface Opening {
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
const positionOf = (opening: Opening, side: CustomOrderSide): NewPosition => {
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

/** Whether an earlier request for the same position has no known outcome, on either side. */
export const useMayHaveOpened = (opening: Opening): boolean => {
  const lockKey = openingLockKey(opening.symbol.symbol);
  const dedupeKeyFor = (side: CustomOrderSide) => dedupeKeyOf(toExchange(positionOf(opening, side)));
  const mayBeLong = useUnanswered(lockKey, dedupeKeyFor('BUY'));
  const mayBeShort = useUnanswered(lockKey, dedupeKeyFor('SELL'));
  return mayBeLong || mayBeShort;
};

/** Returns a function that checks, confirms and sends the position in the form. `title` is the text of the tapped button. */
export const useOpening = (opening: Opening) => {
  const st = useStr();
  const num = useNum();
  const { symbol, displayedPair, entry, investInfo, leverage, exits, source, slippageOf } = opening;
  const { latestPrice, level, change, leader, clearForm, onOpened } = opening;
  const { mode } = entry;
  const { quoteDisplay: coin } = symbol;
  const exitText = useExitText(displayedPair, coin);
  const sourceText = useSourceText();
  const slippageText = useSlippageText();
  const feeText = useFeeText(symbol);
  const levelRows = useLevelRows();
  const liquidationOf = useLiquidationOf(opening);
  // "true" stands for one-click positions, which all modes of this form open.
  const topUp = useTopUp(symbol, true);
  // A market order, but with a slippage limit. The mode "Market" has none.
  const hasSlippageLimit = mode === 'OneClick';

  return (side: CustomOrderSide, title: string): Promise<ChangeOutcome> => {
    const displayedPosition = positionOf(opening, side);
    const { price, isPostOnly } = displayedPosition;
    const tier = level?.tier;
    const slippage = slippageOf(side);
    // For coin-margined pairs, the traded side and prices are inverted.
    const tradedPosition = toExchange(displayedPosition);
    const [tp, sl] = exits;
    const investedText = num(investInfo.invest, { coin });
    const totalInvested = new SafeDecimal(investInfo.invest).plus(investInfo.reverseMargin ?? 0);
    const pairName = `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`;
    const feeType = feeTypeOfOpening({ mode, isPostOnly, side, price, curPrice: latestPrice });
    // Rows without a value are omitted.
    const rows: [name: string, value: string | false | undefined][] = [
      [st('reverse_direction'), st(side === 'BUY' ? 'tag_position_long' : 'tag_position_short')],
      [st('futures_form_type'), st(orderModes[mode].title)],
      [
        st(mode === 'Trigger' ? 'word_trigger_price' : 'word_price'),
        price
          ? `${mode === 'Trigger' ? triggerSign(price, latestPrice) : ''}${num(price)} ${displayedPair.quoteDisplay}`
          : // The order type "Market" already says that.
            mode !== 'Market' && st('futures_market_price'),
      ],
      ...levelRows(displayedPosition.level),
      [st('trade_post_only'), isPostOnly && '✓'],
      [st('one_click_invest'), investedText],
      [
        st('one_click_reserve'),
        Number(investInfo.reverseMargin) > 0 && num(investInfo.reverseMargin, { coin }),
      ],
      [st('one_click_paid_by'), source.type !== 'own' && sourceText(source)],
      [st('futures_leverage'), `${leverage}x`],
      [st('futures_fee_estimate'), feeText(new SafeDecimal(investInfo.invest).times(leverage), feeType)],
      [
        st('est_liq_price'),
        liquidationOf(side, latestPrice ? entryPriceOf({ side, mode, price }, latestPrice) : price, feeType),
      ],
      [st('word_take_profit'), exitText(tp)],
      [st('futures_stop_loss'), exitText(sl)],
      [st('one_click_slippage'), hasSlippageLimit && slippageText(slippage)],
      [st('sf_copy_share'), leader && num(leader.share, { style: 'percent', precision: 2 })],
    ];
    /** The setting that decides whether a confirmation is shown. */
    const preference = displayedPosition.level?.isChasing ? 'showChaseOrderConfirm' : 'tradeOrder';
    // With a price, the order may wait instead of opening the position immediately.
    const report = price
      ? reportOrderOutcome(st('trade_create_order_success'))
      : reportOpenedPosition({ symbol, displayedPair, side });
    return openOneClick(
      tradedPosition,
      // Only the user's own funds can be topped up.
      reportOrOfferTopUp(source.type === 'own' ? topUp : undefined, report),
      {
        // A check stops the order by throwing an error or returning false. If it returns a warning, the user decides.
        checks: [
          () => leader?.isLeaderShareUnchanged(),
          async () => {
            const [latest] = await Promise.all([
              checkOpening({ ...opening, side, mode, price, isPostOnly }),
              tier && checkBookLevel(symbol, tradedPosition.side, tier, tradedPosition.price),
            ]);
            // A limit price clearly worse than the market price would trade immediately. The user may have meant a trigger price.
            if (mode === 'Limit' && price && latest && isPriceOutOfTolerance(side, price, latest))
              return warnOfFarPrice({
                pair: symbol,
                displayedPair,
                side,
                price,
                toTrigger:
                  change && modesBySource[source.type].includes('Trigger')
                    ? () => {
                        change({ mode: 'Trigger', price, isPriceChosen: true });
                        toast(st('sf_deal_warning_to_trigger_success'));
                      }
                    : undefined,
              });
            return undefined;
          },
          () => {
            // Only market orders without a slippage limit can trade at any price.
            if (price || Number(tradedPosition.slippage)) return undefined;
            return checkSlippageWithWarning({
              pair: symbol,
              side: tradedPosition.side,
              quantity: new SafeDecimal(investInfo.invest).times(leverage).toFixed(),
              quantityType: 'quote',
              tradeType: 'futures',
              actionTypes: change && saferModes[source.type],
              // One-click orders get their default slippage limit back, which the user may have turned off.
              onRecommendAction: (alternative) =>
                change?.(alternative === 'limit' ? { mode: 'Limit' } : { mode: 'OneClick', slippage: {} }),
            });
          },
        ],
        confirm: GetAppPreferences(preference)
          ? () =>
              confirmOrder({
                title: `${title} ${pairName}`,
                side,
                rows: rows.flatMap(([name, value]) => (value ? { title: name, value } : [])),
                yes: `${title} · ${num(totalInvested, { coin })}`,
                preference,
              })
          : undefined,
        clearForm,
        afterAccepted: () => {
          // The amount of a bonus is fixed, so it isn't saved as the user's default.
          if (source.type === 'own') {
            setLocalDefaultInvest(symbol.quote, investInfo.invest);
            setLocalDefaultReverseMargin(symbol.quote, investInfo.reverseMargin ?? '');
          } else refreshInvestmentSources();
          onOpened();
        },
      },
    );
  };
};
