import type { ComponentProps } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useDisplayedTicker } from '@/market/ticker/useDisplayedTicker';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Props extends ComponentProps<typeof PriceInput> {
  /** The traded pair, if `symbol` is its record for display. Only the traded one has a ticker. */
  traded?: ExchangeSymbol;
}

/** The trigger price of an order. Shows its distance from the market price while the user types. */
export const TriggerPriceInput = ({ traded, ...input }: Props) => {
  const st = useStr();
  const num = useNum();
  // For coin-margined pairs, the ticker's price is inverted, like the typed one.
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
