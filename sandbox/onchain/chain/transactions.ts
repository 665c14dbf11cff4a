// Describes the transactions of the simulated chain.

import { createHash } from 'node:crypto';
import { formatMoney, type Money } from '../../exchange/money';
import { type ChainToken, eth, textOfNumber, tokenFace } from '../tokens';
import { feeOf, feesToWire, type Gas } from './blocks';

/** Type and details of a transaction. */
export type ChainAction =
  | { type: 'transfer_in'; token: ChainToken; amount: Money; from: string }
  | { type: 'transfer_out'; token: ChainToken; amount: Money; to: string }
  | {
      type: 'swap';
      token: ChainToken;
      amount: Money;
      bought: ChainToken;
      /** The amount quoted when the swap was sent; `result` is the received one. */
      promised: Money;
      result?: Money;
      router: string;
    }
  | { type: 'approve'; token: ChainToken; units: bigint; spender: string };

export interface ChainTransaction {
  id: string;
  userId: string;
  wallet: string;
  /** The app's client id. */
  clientId?: string;
  chainAction: ChainAction;
  status: 'pending' | 'cancelling' | 'success' | 'failed' | 'cancelled';
  /** Undefined until the transaction has been sent to the chain. */
  hash?: string;
  time: number;
  /** Undefined for received transfers. */
  gas?: Gas;
  /** In US dollars, when the transaction was sent. */
  ethPrice?: number;
}

export const isWaiting = ({ status }: ChainTransaction) => status === 'pending' || status === 'cancelling';

export const hashOf = (text: string) => `0x${createHash('sha256').update(text).digest('hex')}`;

/** Formats an amount in smallest units. Approvals can exceed the token's supply, so they don't fit the ledger's precision. */
const formatUnits = (units: bigint, decimals = 0) => {
  const digits = String(units).padStart(decimals + 1, '0');
  const pointIndex = digits.length - decimals;
  return `${digits.slice(0, pointIndex)}.${digits.slice(pointIndex)}`.replace(/\.?0*$/, '');
};

const actionToWire = (chainAction: ChainAction, origin?: string) => {
  const token = tokenFace(chainAction.token, origin);
  switch (chainAction.type) {
    case 'transfer_in':
      return {
        transfer_in: { token, amount: formatMoney(chainAction.amount), from_address: chainAction.from },
      };
    case 'transfer_out':
      return { transfer_out: { token, amount: formatMoney(chainAction.amount), to_address: chainAction.to } };
    case 'approve':
      return {
        approve: {
          token,
          amount: formatUnits(chainAction.units, chainAction.token.decimals),
          spender_address: chainAction.spender,
        },
      };
    case 'swap':
      return {
        swap: {
          in_token: token,
          out_token: tokenFace(chainAction.bought, origin),
          in_amount: formatMoney(chainAction.amount),
          out_amount: formatMoney(chainAction.promised),
          ...(chainAction.result !== undefined && { result_out_amount: formatMoney(chainAction.result) }),
          contract_address: chainAction.router,
        },
      };
  }
};

/** Record of a transaction. `origin`: address of the sandbox, for logos; stream messages have none. */
export const transactionToWire = (transaction: ChainTransaction, origin?: string) => {
  const { id, clientId, chainAction, status, hash, wallet, time, gas, ethPrice } = transaction;
  return {
    tx_id: id,
    ...(clientId && { client_order_id: clientId }),
    tx_type: chainAction.type,
    status,
    ...(hash && { tx_hash: hash }),
    wallet_address: wallet,
    create_time: time,
    ...actionToWire(chainAction, origin),
    ...(gas && {
      gas: {
        ...feesToWire(gas),
        gas_limit: String(gas.limit),
        ...(ethPrice !== undefined && { eth_usd_price: textOfNumber(ethPrice) }),
        fee_amount: formatMoney(feeOf(gas)),
      },
    }),
  };
};

/** Coins that a transaction transfers, besides its fee. */
export const cargoOf = (chainAction: ChainAction): { token: ChainToken; amount: Money } =>
  chainAction.type === 'approve' ? { token: eth, amount: 0n } : chainAction;
