import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { NewPosition } from '@/futures/open/oneClick/openOneClick';
import { useLevelRows } from '@/futures/screens/bestPrice/useLevelRows';
import { useSlippageText } from '@/futures/screens/components/SlippageRow';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { confirmOrder } from '@/order/views/confirmOrder';
import { entryPriceOf, triggerSign } from './checkOpening';
import type { EnteredOpening } from './enteredOpening';
import { feeTypeOfOpening } from './openingEntry';
import { orderModes } from './orderModes';
import { useSourceText } from './SourceMenu';
import { useLiquidationOf } from './useLiquidationOf';

/**
 * Before a one-click position is opened, the user confirms its price, costs and risks. The returned function prepares this dialog.
 * It returns another function that opens the dialog, or undefined if the user has turned confirmations off.
 *
 * Pass the position as the user sees it: coin-margined pairs are traded at inverted prices. `title`: text of the tapped button.
 */
export const useOpeningConfirmation = (opening: EnteredOpening) => {
  const { symbol, displayedPair, entry, investInfo, leverage, exits, source, latestPrice, leader } = opening;
  const { mode } = entry;
  const st = useStr();
  const num = useNum();
  const { quoteDisplay: coin } = symbol;
  const exitText = useExitText(displayedPair, coin);
  const sourceText = useSourceText();
  const slippageText = useSlippageText();
  const feeText = useFeeText(symbol);
  const levelRows = useLevelRows();
  const liquidationOf = useLiquidationOf(opening);

  const priceTextOf = (price?: string) => {
    if (price) {
      const sign = mode === 'Trigger' ? triggerSign(price, latestPrice) : '';
      return `${sign}${num(price)} ${displayedPair.quoteDisplay}`;
    }
    // The order type "Market" already says that.
    return mode === 'Market' ? undefined : st('futures_market_price');
  };

  return ({ side, price, isPostOnly, level }: NewPosition, title: string) => {
    // Chasing orders, which follow their level of the order book, have a separate setting.
    const preference = level?.isChasing ? 'showChaseOrderConfirm' : 'tradeOrder';
    if (!GetAppPreferences(preference)) return undefined;
    const [tp, sl] = exits;
    const { invest, reverseMargin: additionalMargin } = investInfo;
    const totalInvested = new SafeDecimal(invest).plus(additionalMargin ?? 0);
    const feeType = feeTypeOfOpening({ mode, isPostOnly, side, price, curPrice: latestPrice });
    const entryPrice = latestPrice ? entryPriceOf({ side, mode, price }, latestPrice) : price;
    // Rows without a value are omitted.
    const rows: [name: string, value: string | false | undefined][] = [
      [st('reverse_direction'), st(side === 'BUY' ? 'tag_position_long' : 'tag_position_short')],
      [st('futures_form_type'), st(orderModes[mode].title)],
      [st(mode === 'Trigger' ? 'word_trigger_price' : 'word_price'), priceTextOf(price)],
      ...levelRows(level),
      [st('trade_post_only'), isPostOnly && '✓'],
      [st('one_click_invest'), num(invest, { coin })],
      // Only moves the liquidation price away.
      [st('one_click_reserve'), Number(additionalMargin) > 0 && num(additionalMargin, { coin })],
      // Bonuses and prop trading funds can pay instead of the user's balance.
      [st('one_click_paid_by'), source.type !== 'own' && sourceText(source)],
      [st('futures_leverage'), `${leverage}x`],
      [st('futures_fee_estimate'), feeText(new SafeDecimal(invest).times(leverage), feeType)],
      [st('est_liq_price'), liquidationOf(side, entryPrice, feeType)],
      [st('word_take_profit'), exitText(tp)],
      [st('futures_stop_loss'), exitText(sl)],
      // The mode "OneClick" is a market order with a slippage limit. "Market" has none.
      [st('one_click_slippage'), mode === 'OneClick' && slippageText(opening.slippageOf(side))],
      [st('sf_copy_share'), leader && num(leader.share, { style: 'percent', precision: 2 })],
    ];
    return () =>
      confirmOrder({
        title: `${title} ${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}`,
        side,
        rows: rows.flatMap(([name, value]) => (value ? { title: name, value } : [])),
        yes: `${title} · ${num(totalInvested, { coin })}`,
        preference,
      });
  };
};
