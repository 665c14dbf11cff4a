import { useStr } from '@/base/texts/translate';
import { DwCoinAlertView } from '@/wallet/views/DwCoinAlertView';

// Spare: no page uses this at present.

/** Warns that the deposit address of a coin has changed. */
export const WalletSwitchTip = () => (
  <DwCoinAlertView type="error" tipText={useStr()('wallet_switch_tip_text')} />
);
