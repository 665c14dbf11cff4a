import { DataReportTool } from '@/base/report/DataReportTool';
import type { GasFees, GasOptionType } from './records/operations';
import type { HistoryRecord } from './records/ownWallet';

/** Chain id of Ethereum, the only chain of the on-chain wallet. */
const chain_id = 1;
/** Names of the gas options in analytics. */
const gasLevels: Record<GasOptionType, string> = { slow: 'low', medium: 'avg', fast: 'high' };

interface SentTransaction extends Partial<GasFees> {
  tx_id: string;
  gas_type?: GasOptionType;
}
/** The fields that all events about a sent transaction contain. */
const transactionFields = ({
  tx_id,
  gas_type = 'medium',
  priority_fee = '0',
  base_fee = '0',
}: SentTransaction) => ({
  tx_id,
  chain_id,
  gas_type: gasLevels[gas_type],
  priority_fee,
  base_fee,
});

/** Analytics of the on-chain wallet. */
export const WalletReportUtils = {
  /** `tx_hash` is missing until the transaction is on the chain. */
  reportMainHistoryDetail: (
    status: HistoryRecord['status'],
    tx_type: HistoryRecord['tx_type'],
    tx_id: string,
    tx_hash: string = '',
  ) => DataReportTool.report('view_main_history_detail_page', { status, tx_type, tx_id, tx_hash, chain_id }),
  reportClickWithdrawAction: (transaction: SentTransaction, token: string, { isToExchange = false } = {}) =>
    DataReportTool.report(isToExchange ? 'action_click_withdraw_transfer' : 'action_click_withdraw_send', {
      ...transactionFields(transaction),
      // Values of fields that end in "token" are masked, so this one has another name.
      token_symbol: token,
    }),
  /** `is_auto`: the user has kept the recommended slippage. `slippage` is in percent. */
  reportSwapSubmit: (transaction: SentTransaction, is_auto: boolean, slippage: string) =>
    DataReportTool.report('action_click_swap_submit', {
      ...transactionFields(transaction),
      is_auto,
      slippage,
    }),
  reportTxAcc: (tx_id: string, { priority_fee, base_fee }: GasFees) =>
    DataReportTool.report('action_click_transaction_accelerate', { tx_id, priority_fee, base_fee }),
  reportTxCancel: (tx_id: string, { priority_fee, base_fee }: GasFees) =>
    DataReportTool.report('action_click_transaction_cancel', { tx_id, priority_fee, base_fee }),
  /** `scene`: page from which the link was shared. */
  reportShareLinkButton: (scene: string) => DataReportTool.report('action_click_share_link', { scene }),
  /** Named after the follow button, but only reported when a tap on it stops following a trader. */
  reportMostProfitKolFollowed: () => DataReportTool.report('action_click_most_profit_kol_follow'),
};
