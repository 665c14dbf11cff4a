import { memo } from 'react';
import { useStr } from '@/base/texts/translate';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import { OrderTypeMenu } from '@/futures/screens/open/OrderTypeMenu';
import {
  type ChangeEntry,
  kinds,
  type OrderEntry,
  orderKinds,
  sideTextsOf,
  withoutAmount,
} from './orderEntry';

/** Prices that were chosen to buy don't fit a sale. */
const withoutPrices = { price: '', triggerPrice: '', low: '', high: '', chosenPrices: [] };

interface Props extends Pick<OrderEntry, 'kind' | 'side' | 'isClosing' | 'chosenPrices'> {
  /** Long and short positions stand side by side, so that an order says which it opens or closes. */
  isHedge: boolean;
  change: ChangeEntry;
}

/** Whether the order buys or sells, and of which type it is. Amounts and prices that are typed leave it as it is. */
export const OrderWay = memo(({ kind, side, isClosing, chosenPrices, isHedge, change }: Props) => {
  const st = useStr();
  const sides = sideTextsOf(isHedge, isClosing);
  return (
    <>
      {isHedge && (
        <SliderBar
          items={[
            { title: st('futures_form_open'), value: 0 },
            { title: st('futures_form_close'), value: 1 },
          ]}
          value={isClosing ? 1 : 0}
          onSelected={(tab) => change({ isClosing: tab === 1, ...withoutAmount })}
        />
      )}
      <SliderBar
        items={[
          { title: st(sides.BUY), value: 0 },
          { title: st(sides.SELL), value: 1 },
        ]}
        value={side === 'BUY' ? 0 : 1}
        onSelected={(tab) => change({ side: tab === 0 ? 'BUY' : 'SELL', ...withoutAmount, ...withoutPrices })}
      />
      <OrderTypeMenu
        value={kind}
        offered={kinds}
        texts={orderKinds}
        onSelect={(next) =>
          // A split order has the amount of each of its parts.
          change({
            kind: next,
            ...(kind === 'grid' || next === 'grid' ? withoutAmount : { share: 0 }),
            // The limit of a trigger order holds once that is triggered. It is no limit for an order of now, nor the other way
            // round.
            ...((kind === 'trigger' || next === 'trigger') && {
              price: '',
              chosenPrices: chosenPrices.filter((field) => field !== 'price'),
            }),
          })
        }
      />
    </>
  );
});
