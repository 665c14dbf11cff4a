import { $st } from '@/base/texts/translate';
import { showDepositSheet } from './walletSheets';

/** The way on for who has too little of a coin: it takes the place of the button that they can't use. */
export const depositAction = (coin: string, from: string) => ({
  text: $st('deposit_title', { coin }),
  onPress: () => void showDepositSheet(from),
});
