import type { LucideIcon } from 'lucide-react-native';
import Banknote from 'lucide-react-native/icons/banknote';
import Coins from 'lucide-react-native/icons/coins';
import Gift from 'lucide-react-native/icons/gift';
import Receipt from 'lucide-react-native/icons/receipt';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import Undo2 from 'lucide-react-native/icons/undo-2';
import type { PlainMessageId } from '@/base/texts/translate';
import type { PaymentKind } from '@/card/paymentTerms';

interface Appearance {
  name: PlainMessageId;
  icon: LucideIcon;
}

/** Name and icon of each kind of payment. */
export const paymentKinds: Record<PaymentKind, Appearance> = {
  PAYMENT: { name: 'card_payment_shop', icon: ShoppingBag },
  ATM: { name: 'card_payment_cash', icon: Banknote },
  REFUND: { name: 'card_payment_refund', icon: Undo2 },
  REVERSAL: { name: 'card_payment_reversal', icon: Undo2 },
  FEE: { name: 'word_fee', icon: Receipt },
  // Charged later for a payment that the balance didn't cover.
  ADJUSTMENT: { name: 'card_payment_later', icon: Coins },
  // Paid by the card's issuer to the user.
  CREDIT: { name: 'card_payment_credit', icon: Gift },
};
