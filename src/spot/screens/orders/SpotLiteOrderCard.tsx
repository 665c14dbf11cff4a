import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { OutdatedError } from '@/change/checks';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { fallbackSlippage } from '@/market/depth/slippage';
import { openSlippageSheet } from '@/order/views/openSlippageSheet';
import { cancelSpotLiteOrder, editSlippage, spotLiteOrderLockKey } from '@/spot/oneClick/changeSpotLiteOrder';
import { readSpotLiteOrder, type SpotLiteOrder } from '@/spot/oneClick/spotLiteOrders';
import { useRecommendSlippage } from '@/spot/oneClick/spotSlippage';
import { SpotOrderRow } from './SpotOrderRow';
import { useSpotOrderTexts } from './useSpotOrderTexts';

/** An open one-click order. Raising its slippage limit can complete it. */
export const SpotLiteOrderCard = ({ order }: { order: SpotLiteOrder }) => {
  const st = useStr();
  const num = useNum();
  const { symbol: key, isBuy, wanted, progress, slippage } = readSpotLiteOrder(order);
  const symbol = useSymbolWithDefault(key);
  const { amountText, valueText } = useSpotOrderTexts(symbol);
  const { slippageData } = useRecommendSlippage({
    base: symbol.base,
    quote: symbol.quote,
    side: isBuy ? 'BUY' : 'SELL',
  });
  const percent = (fraction: number | string) => num(fraction, { style: 'percent', precision: 2 });
  const aiSlippage = slippageData?.slippage;
  const slippageText = () => {
    if (slippage === undefined) return '--';
    // 0 turns the limit off.
    return Number(slippage) === 0 ? st('fm_staking_disabled') : percent(slippage);
  };
  return (
    <SpotOrderRow
      symbol={key}
      isBuy={isBuy}
      // `wanted` is the budget of a purchase, but the quantity of a sale.
      fact={st('spot_order_at_best', { amount: isBuy ? valueText(wanted) : amountText(wanted) })}
      note={st('spot_order_one_click_state', {
        filled: percent(progress),
        slippage: slippageText(),
      })}
      time={order.create_time}
      isBusy={useBusy(spotLiteOrderLockKey(order.hm_order_id))}
      actions={[
        // Without the order's side, there is no recommended slippage.
        ...(isBuy === undefined
          ? []
          : [
              {
                text: st('spot_order_slippage'),
                onPress: () =>
                  openSlippageSheet({
                    slippage: slippage ?? aiSlippage ?? fallbackSlippage,
                    recommended: aiSlippage,
                    // `newSlippage` is "0" if the user has turned the limit off, `enteredLimit` the value of the field in any case.
                    onSave: async (newSlippage, enteredLimit) => {
                      const outcome = await editSlippage(order, {
                        slippage: newSlippage,
                        // Only for analytics, where the entered limit is called "speed".
                        speed: enteredLimit,
                        aiSlippage,
                      });
                      // `true` closes the sheet, also if another device has changed the limit: only the card shows the new one.
                      const isOutdated =
                        outcome.status === 'rejected' && outcome.error instanceof OutdatedError;
                      return outcome.status === 'accepted' || isOutdated;
                    },
                  }),
              },
            ]),
        { text: st('orders_cancel'), onPress: () => void cancelSpotLiteOrder(order) },
      ]}
    />
  );
};
