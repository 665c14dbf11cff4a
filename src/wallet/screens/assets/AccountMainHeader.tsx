/*
 * Turns a fixed table of text key, icon and handler into the row of shortcuts for moving money and
 * looking back at past movements. `ActionRow` draws the entries, whose handlers either navigate to
 * a page or open one of the wallet's sheets.
 */
import ArrowDownToLine from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ArrowUpFromLine from 'lucide-react-native/icons/arrow-up-from-line';
import CreditCard from 'lucide-react-native/icons/credit-card';
import History from 'lucide-react-native/icons/history';
import Send from 'lucide-react-native/icons/send';
import { navigate } from '@/base/route/navigation';
import { ActionRow } from '@/component/button/ActionRow';
import { report } from '@/network/report/analytics';
import { showDepositSheet, showSendSheet, showTransferSheet } from '@/wallet/views/walletSheets';

/** Opens the deposit methods, which include purchases by card. */
const buyCrypto = () => {
  report('buy_crypto_click', {});
  showDepositSheet('assets');
};

/**
 * Built once when the module loads, so no entry can depend on props or hooks. The arrow wrappers
 * keep arguments that `ActionRow` may pass from reaching the sheets, and `as const` types each
 * entry as a fixed triple.
 */
const actions = [
  ['word_deposit', ArrowDownToLine, () => navigate('Deposit')],
  ['assets_withdraw', ArrowUpFromLine, () => navigate('withdraw')],
  ['word_transfer', ArrowLeftRight, () => showTransferSheet()],
  ['assets_buy', CreditCard, buyCrypto],
  ['assets_send', Send, () => showSendSheet()],
  ['word_history', History, () => navigate('dwHistory')],
] as const;

/** Main actions, such as deposit and withdrawal. */
export const AccountMainHeader = () => (
  <ActionRow actions={actions} style={{ paddingHorizontal: 8, paddingTop: 16, paddingBottom: 8 }} />
);
