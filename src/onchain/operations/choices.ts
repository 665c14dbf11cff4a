import type { GasFees, GasOptionType, RouteQuote } from '@/onchain/records/operations';
import type { HistoryRecord } from '@/onchain/records/ownWallet';
import type { WalletToken } from '@/onchain/records/tokens';

/** What the network is paid for an operation. */
export interface ChosenFees extends GasFees {
  type: GasOptionType;
  gas_limit: string;
  /** The fee in ETH, as it was shown. */
  fee: string;
}

/**
 * All that the user has chosen for an operation, by its kind. It is frozen at the tap: what is shown, signed and sent is this
 * one record. Tokens go by their addresses.
 */
export interface Choices {
  swap: {
    in_token: WalletToken;
    out_token: WalletToken;
    /** As the service gave it: amounts, slippage, least amount received, router, and until when it holds. */
    quote: RouteQuote;
    fees: ChosenFees;
    /** Whether the slippage is the recommended one. */
    is_auto: boolean;
    /** Percent of what there was, where that was chosen in place of an amount. */
    share?: string;
  };
  approve: {
    token: WalletToken;
    spender_address: string;
    /** How much the spender may take, in smallest units. */
    amount: string;
    fees: ChosenFees;
  };
  send: {
    token: WalletToken;
    to_address: string;
    /** Smallest units. */
    amount: string;
    fees: ChosenFees;
  };
  toExchange: { token: WalletToken; amount: string; fees: ChosenFees };
  speedUp: { record: HistoryRecord; fees: ChosenFees };
  cancel: { record: HistoryRecord; fees: ChosenFees };
}
export type OperationKind = keyof Choices;

export interface OperationWarning {
  message: string;
  /** Keeps the user from confirming. */
  isDangerous?: boolean;
}
