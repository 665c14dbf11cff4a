import { memo } from 'react';
import { useStr } from '@/base/texts/translate';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import { OrderTypeMenu } from '@/futures/screens/open/OrderTypeMenu';
import {
  type ChangeEntry,
  kinds,
  type OrderEntry,
  type OrderKind,
  orderKinds,
  withoutAmount,
} from './orderEntry';
import { sideTextsOf } from './orderTexts';

/**
 * Clears the prices when the side changes, as prices for buying don't fit selling. `chosenPrices` names the fields in which the
 * user has entered a price; the order book suggests prices for the others.
 */
const withoutPrices = { price: '', triggerPrice: '', low: '', high: '', chosenPrices: [] };

interface Props extends Pick<OrderEntry, 'kind' | 'side' | 'isClosing' | 'chosenPrices'> {
  /** Hedge mode: long and short positions are separate, so an order opens or closes one of them. */
  isHedge: boolean;
  change: ChangeEntry;
}

/** Selects side and type of the order. Memoized: typing amounts and prices doesn't render it. */
export const OrderSideAndType = memo(({ kind, side, isClosing, chosenPrices, isHedge, change }: Props) => {
  const st = useStr();
  const sides = sideTextsOf({ isHedge, isClosing });
  const selectKind = (next: OrderKind) => {
    const isSplitInvolved = kind === 'grid' || next === 'grid';
    const isTriggerInvolved = kind === 'trigger' || next === 'trigger';
    change({
      kind: next,
      // The amount of a split order (`grid`) is that of each part. Otherwise, only the selected share of the maximum is reset.
      ...(isSplitInvolved ? withoutAmount : { share: 0 }),
      // The limit of a trigger order applies after the trigger, so it doesn't fit other types, and vice versa.
      ...(isTriggerInvolved && {
        price: '',
        chosenPrices: chosenPrices.filter((field) => field !== 'price'),
      }),
    });
  };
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
      <OrderTypeMenu value={kind} types={kinds} texts={orderKinds} onSelect={selectKind} />
    </>
  );
});
