import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import { exitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import type { ExitMode } from '@/futures/exits/exit';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useFeeText } from '@/futures/screens/components/useFeeText';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { useLiquidationText } from '@/futures/screens/liquidation/useLiquidationText';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { priceFormat } from '@/market/pair/priceFormat';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { useAddPreview } from './useAddPreview';

interface Props extends Pick<
  ReturnType<typeof useAddPreview>,
  'displayedPrice' | 'displayedLiquidationAfter'
> {
  order: OneClickOrder;
  /** Balance of the account. Undefined while loading. */
  available: Numeric | undefined;
  /** Margin to add. Undefined if the user has entered no valid amount. */
  addedMargin: string | undefined;
}

/** Figures of a one-click position before and after the user adds money to it. */
export const AddFigures = ({
  order,
  available,
  addedMargin,
  displayedPrice,
  displayedLiquidationAfter,
}: Props) => {
  const st = useStr();
  const num = useNum();
  const { pair: tradedPair, displayedPair, coin } = useOneClickPair(order);
  const liquidationText = useLiquidationText(displayedPair);
  const feeText = useFeeText(tradedPair);
  const exitText = useExitText(displayedPair, coin);
  const exits = exitsOf(order);
  const exitsText = (exitMode: ExitMode) => {
    const texts = exits.filter(({ mode }) => mode === exitMode).map(exitText);
    if (texts.length) return texts.join(', ');
    // `undefined` means that the server has omitted the exits, or that the app can't read one: it may be set.
    return wholeExitsOf(order) ? st('not_set') : '--';
  };
  const addedValue =
    addedMargin === undefined ? undefined : new SafeDecimal(addedMargin).times(order.leverage ?? Number.NaN);
  return (
    <ParamsList
      data={[
        {
          title: st('balance_available_title'),
          value: num(available, { ...balanceFormat(available, order.quote), coin }),
        },
        {
          title: st('one_click_latest'),
          value: displayedPrice ? num(displayedPrice, priceFormat(displayedPair)) : '--',
        },
        {
          title: st('future_grid_liquidation_price'),
          value: liquidationText({ price: order.maint_price_for_ui, latestPrice: displayedPrice }),
        },
        {
          title: st('margin_liquidation'),
          value: liquidationText({ price: displayedLiquidationAfter, latestPrice: displayedPrice }),
        },
        { title: st('futures_fee_estimate'), value: feeText(addedValue, 'taker') },
        // The exits stay and cover the added amount, too.
        { title: st('futures_lite_add_position_current_tp_setting'), value: exitsText('tp') },
        { title: st('futures_lite_add_position_current_sl_setting'), value: exitsText('sl') },
      ]}
    />
  );
};
