import type { GasFees, GasOptionType, RouteQuote } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';

/** Network fees of an operation. */
export interface ChosenFees extends GasFees {
  type: GasOptionType;
  gas_limit: string;
  /** Fee in ETH, as displayed. */
  fee: string;
}

/**
 * Everything the user has chosen for an operation, by its kind. The record is frozen at the tap, and the same one is shown,
 * signed and sent. Requests contain only the addresses of its tokens.
 */
export interface OperationChoices {
  swap: {
    in_token: WalletToken;
    out_token: WalletToken;
    /** Unchanged quote from the server, which also contains both amounts. */
    quote: RouteQuote;
    /** Percent that the tokens' contracts take, which quotes don't contain. Unknown taxes count as 0. */
    tax: string;
    fees: ChosenFees;
    /** The slippage limit is the recommended one. */
    is_auto: boolean;
    /**
     * Percent of the balance, if the user chose that instead of an amount. Another swap with the same percentage then counts as a
     * retry of this one, even if the balance, and so the amount, has changed since.
     */
    share?: string;
  };
  /** Permits a contract to spend a token. Some swaps need such an approval first. */
  approve: {
    token: WalletToken;
    spender_address: string;
    /** Amount that the spender may use, in smallest units. */
    amount: string;
    fees: ChosenFees;
  };
  send: {
    token: WalletToken;
    to_address: string;
    /** In smallest units. */
    amount: string;
    fees: ChosenFees;
  };
  /** Transfer to the user's account at the exchange. */
  toExchange: {
    token: WalletToken;
    /** In smallest units. */
    amount: string;
    fees: ChosenFees;
  };
  // Both replace a pending transaction, `record`.
  speedUp: { record: HistoryRecord; fees: ChosenFees };
  cancel: { record: HistoryRecord; fees: ChosenFees };
}
export type OperationKind = keyof OperationChoices;

export interface OperationWarning {
  message: string;
  /** Disables the confirmation. */
  isDangerous?: boolean;
}
