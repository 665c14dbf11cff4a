import type { ComponentProps } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Props extends ComponentProps<typeof PriceInput> {
  /** The pair that is traded, where users know it by other prices. */
  traded?: ExchangeSymbol;
}

/** The price for which an order waits. While it is typed, it says how far the market is from there. */
export const TriggerPriceInput = ({ traded, ...input }: Props) => {
  const st = useStr();
  const num = useNum();
  const latest = useDisplayedTicker(traded ?? input.symbol)?.latest;
  const distance =
    Number(input.value) > 0 && latest ? new SafeDecimal(input.value).div(latest).minus(1) : undefined;
  return (
    <PriceInput
      {...input}
      estimate={
        distance &&
        st('trigger_distance', {
          percent: num(distance, { style: 'percent', precision: 2, sign: 'always' }),
        })
      }
    />
  );
};
