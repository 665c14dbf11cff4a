import { useStr } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { SwapFormProps } from '@/wallet/swap/conversion';
import { useOtherMoney } from '@/wallet/swap/useOtherMoney';
import { showDepositSheet } from './walletSheets';

interface Options {
  /** Nobody lacks it while false. */
  isActive: boolean;
  /** The form from which it comes. */
  from: string;
  /** Exchanges what else they hold. */
  exchange: (conversion: SwapFormProps) => void;
}

const nameOf = (coin: string) => SymbolDataProvider.getCoinDisplay(coin);

/**
 * The way on for who has too little of a coin, in place of the button that they can't use: what else they hold is exchanged for
 * it. Only who has nothing else pays in.
 */
export const useMoneyAction = (wanted: string, { isActive, from, exchange }: Options) => {
  const st = useStr();
  const other = useOtherMoney(wanted, isActive);
  if (!other)
    return { text: st('deposit_title', { coin: nameOf(wanted) }), onPress: () => showDepositSheet(from) };
  const { coin, symbol, side } = other;
  return {
    text: st('swap_other_first', { coin: nameOf(coin), wanted: nameOf(wanted) }),
    onPress: () => exchange({ symbol, side }),
  };
};
