import { useTranslators } from '@/base/texts/numbers';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AvailableBalanceItem, SwapFromType } from '@/wallet/views/AvailableBalanceItem';
import { Figures } from './Figures';

const dollar = 'USDT';

interface Props {
  coin: string;
  decimals: number;
  /** Nothing while it isn't known. */
  available?: string;
  onChange: (amount: string) => void;
}

/** What the account has for a running bot. Who has dollars only gets the coin for them here; what has come can be added then. */
export const Funds = ({ coin, decimals: precision, available, onChange }: Props) => {
  const { $st, $num } = useTranslators();
  const exchanged = useSymbol(coin, dollar, coin !== dollar);
  if (exchanged)
    return (
      <AvailableBalanceItem
        symbol={exchanged}
        precision={precision}
        from={SwapFromType.grid_v4}
        available={available}
        quoteDisplay={exchanged.baseDisplay}
        onSuccess={(received) =>
          onChange(new SafeDecimal(received).toDecimalPlaces(precision, SafeDecimal.ROUND_FLOOR).toFixed())
        }
      />
    );
  return (
    <Figures
      rows={[
        {
          title: $st('trade_available_margin'),
          value: available && $num(available, { precision, coin }),
          isLoading: available === undefined,
        },
      ]}
    />
  );
};
