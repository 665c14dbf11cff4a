import { useStr } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { ConversionFormProps } from '@/wallet/conversion/conversion';
import { useConvertibleCoin } from '@/wallet/conversion/useConvertibleCoin';
import { showDepositSheet } from './walletSheets';

interface Options {
  /** The balance is too small, so the button is shown. While false, nothing is loaded. */
  isActive: boolean;
  /** How much the balance is below the minimum of the form. If other coins can't cover it, a deposit is suggested. */
  missing?: Numeric;
  /** Name of the form, for analytics. */
  from: string;
  /** Opens a conversion. */
  openConversion: (conversion: ConversionFormProps) => void;
}

const nameOf = (coin: string) => SymbolDataProvider.getCoinDisplay(coin);

/** Button for forms without a sufficient balance of `wanted`: suggests to convert another coin, or else a deposit. */
export const useFundingAction = (wanted: string, { isActive, missing, from, openConversion }: Options) => {
  const st = useStr();
  const convertible = useConvertibleCoin(wanted, isActive, missing);
  if (!convertible)
    return { text: st('deposit_title', { coin: nameOf(wanted) }), onPress: () => showDepositSheet(from) };
  const { coin, symbol, side } = convertible;
  return {
    text: st('swap_other_first', { coin: nameOf(coin), wanted: nameOf(wanted) }),
    onPress: () => openConversion({ symbol, side }),
  };
};
