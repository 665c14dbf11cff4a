import { createHash } from 'node:crypto';
import { type Money, textOf } from '../../exchange/money';
import { type ChainToken, eth, textOfNumber, tokenFace } from '../tokens';
import { feeOf, feesToWire, type Gas } from './blocks';

/** Type and details of a transaction. */
export type Deed =
  | { type: 'transfer_in'; token: ChainToken; amount: Money; from: string }
  | { type: 'transfer_out'; token: ChainToken; amount: Money; to: string }
  | {
      type: 'swap';
      token: ChainToken;
      amount: Money;
      bought: ChainToken;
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
  deed: Deed;
  status: 'pending' | 'cancelling' | 'success' | 'failed' | 'cancelled';
  /** Undefined until the transaction has been sent to the chain. */
  hash?: string;
  time: number;
  /** Undefined for received transfers. */
  gas?: Gas;
  ethPrice?: number;
}

export const isWaiting = ({ status }: ChainTransaction) => status === 'pending' || status === 'cancelling';

export const hashOf = (text: string) => `0x${createHash('sha256').update(text).digest('hex')}`;

/** Formats an amount in smallest units. Approvals can exceed the token's supply, so they don't fit the ledger's precision. */
const textOfUnits = (units: bigint, decimals = 0) => {
  const digits = String(units).padStart(decimals + 1, '0');
  const place = digits.length - decimals;
  return `${digits.slice(0, place)}.${digits.slice(place)}`.replace(/\.?0*$/, '');
};

const deedToWire = (deed: Deed, origin?: string) => {
  const token = tokenFace(deed.token, origin);
  switch (deed.type) {
    case 'transfer_in':
      return { transfer_in: { token, amount: textOf(deed.amount), from_address: deed.from } };
    case 'transfer_out':
      return { transfer_out: { token, amount: textOf(deed.amount), to_address: deed.to } };
    case 'approve':
      return {
        approve: {
          token,
          amount: textOfUnits(deed.units, deed.token.decimals),
          spender_address: deed.spender,
        },
      };
    case 'swap':
      return {
        swap: {
          in_token: token,
          out_token: tokenFace(deed.bought, origin),
          in_amount: textOf(deed.amount),
          out_amount: textOf(deed.promised),
          ...(deed.result !== undefined && { result_out_amount: textOf(deed.result) }),
          contract_address: deed.router,
        },
      };
  }
};

export const transactionToWire = (transaction: ChainTransaction, origin?: string) => {
  const { id, clientId, deed, status, hash, wallet, time, gas, ethPrice } = transaction;
  return {
    tx_id: id,
    ...(clientId && { client_order_id: clientId }),
    tx_type: deed.type,
    status,
    ...(hash && { tx_hash: hash }),
    wallet_address: wallet,
    create_time: time,
    ...deedToWire(deed, origin),
    ...(gas && {
      gas: {
        ...feesToWire(gas),
        gas_limit: String(gas.limit),
        ...(ethPrice !== undefined && { eth_usd_price: textOfNumber(ethPrice) }),
        fee_amount: textOf(feeOf(gas)),
      },
    }),
  };
};

/** Coins that a transaction transfers, besides its fee. */
export const cargoOf = (deed: Deed): { token: ChainToken; amount: Money } =>
  deed.type === 'approve' ? { token: eth, amount: 0n } : deed;
