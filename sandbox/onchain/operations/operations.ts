// Simulates the operations of on-chain wallets.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { World } from '../../core/service';
import type { ExchangeCore } from '../../exchange/core';
import { houseAccount } from '../../exchange/ledger';
import { type Money, money, multiply } from '../../exchange/money';
import { type ChainCoin, chainCoins } from '../../wallet/chainCoins';
import { depositOutcomeOf } from '../../wallet/depositEnd';
import type { Movements } from '../../wallet/movements';
import { depositAddressOf, ownerOf } from '../../wallet/walletUsers';
import { feeOptionsAt, feeOf, type Gas } from '../chain/blocks';
import { type Chain, type Delivery, walletAccountOf } from '../chain/chain';
import { quoteAt, routerAddress, swappedAt } from '../money/quotes';
import { wholeUnits } from '../money/units';
import { type ChainToken, eth, ethAddress, tokenAt } from '../tokens';

/** Minimum gas by operation. */
export const gasFor = {
  approve: () => 46_000n,
  transfer: (token: ChainToken) => (token === eth ? 21_000n : 52_000n),
  swap: (token: ChainToken, bought: ChainToken) => (token === eth || bought === eth ? 150_000n : 210_000n),
};

/** Sender of a transaction. `clientId` is the id that the app gave to its request, `gas` the offered fee. */
export interface Sender {
  userId: string;
  clientId?: string;
  gas: Gas;
}
export interface Swap {
  token: ChainToken;
  amount: Money;
  bought: ChainToken;
  /** Minimum amount to receive. The swap fails if it is not reached. */
  minAmount: Money;
}

/** In percent. */
const maxSlippage = 50;

const checkGas = ({ limit }: Gas, minGas: bigint) => {
  if (limit < minGas) throw new RejectedRequestError(40011100, `this takes ${minGas} gas`);
};
const checkAmount = (amount: Money) => {
  if (amount <= 0n) throw new RejectedRequestError(40011100, 'there is nothing to send');
};

/** The exchange's coin for a token of this chain. */
const entryOf = ({ coin }: ChainToken): ChainCoin | undefined =>
  chainCoins.find((entry) => entry.coin === coin && entry.chain.name === 'ERC20');

const keyOf = (userId: string, token: ChainToken) => `${userId} ${token.address}`;

/**
 * Operations on a user's wallet. Each one submits a transaction with `act`, which is called when a block includes it, with the
 * ledger account that reserves the transaction's coins. If `act` returns `false`, the transaction has failed, and the coins return
 * to the wallet, except the fee.
 */
export const createOperations = (world: World, core: ExchangeCore, chain: Chain, movements: Movements) => {
  const { events, ledger, market } = core;
  const allowances = new Map<string, bigint>();
  /** Approved amount for the router, in the token's smallest unit. */
  const allowanceOf = (userId: string, token: ChainToken) => allowances.get(keyOf(userId, token)) ?? 0n;

  /** Expected amount of a swap, and the minimum with a slippage in percent. */
  const quote = (token: ChainToken, amount: Money, bought: ChainToken, slippage: string) => {
    if (token === bought) throw new RejectedRequestError(40010300, 'this is one and the same token');
    checkAmount(amount);
    if (!(Number(slippage) >= 0 && Number(slippage) <= maxSlippage))
      throw new RejectedRequestError(40011100, 'nobody can mean this slippage');
    if (token.isHoneypot) throw new RejectedRequestError(40010900, 'its contract lets nobody sell it');
    const currentQuote = quoteAt(market, events.now(), { token, amount, bought });
    const minRatio = money(1) - money(slippage) / 100n;
    return { ...currentQuote, minAmount: wholeUnits(bought, multiply(currentQuote.amount, minRatio)) };
  };

  const approve = ({ gas, ...sender }: Sender, token: ChainToken, units: bigint, spender: string) => {
    if (token === eth) throw new RejectedRequestError(40010300, 'ETH needs no approval');
    checkGas(gas, gasFor.approve());
    return chain.submit({
      ...sender,
      gas,
      chainAction: { type: 'approve', token, units, spender },
      act: () => {
        if (spender === routerAddress) allowances.set(keyOf(sender.userId, token), units);
        return true;
      },
    });
  };

  const swap = ({ gas, ...sender }: Sender, { token, amount, bought, minAmount }: Swap) => {
    const { userId } = sender;
    checkAmount(amount);
    checkGas(gas, gasFor.swap(token, bought));
    // Without the taxes of the tokens' contracts, which reduce `result`.
    const { amount: promised } = quoteAt(market, events.now(), { token, amount, bought });
    if (promised < minAmount) throw new RejectedRequestError(40010900, 'this price has run out');
    // In the token's smallest unit. Amounts in the ledger have 18 decimals.
    const units = amount / 10n ** BigInt(18 - (token.decimals ?? 18));
    if (token !== eth && allowanceOf(userId, token) < units)
      throw new RejectedRequestError(40010900, 'the router may not take this much');
    const chainAction = { type: 'swap', token, amount, bought, promised, router: routerAddress } as const;
    const transaction = chain.submit({
      ...sender,
      gas,
      chainAction,
      act: (reserved) => {
        const result = swappedAt(market, events.now(), { token, amount, bought });
        const remainingAllowance = allowanceOf(userId, token) - units;
        if (result < minAmount || result === 0n || (token !== eth && remainingAllowance < 0n)) return false;
        if (token !== eth) allowances.set(keyOf(userId, token), remainingAllowance);
        ledger.move(reserved, houseAccount, token.coin, amount, 'swap', transaction.id);
        ledger.move(
          houseAccount,
          walletAccountOf(transaction.wallet),
          bought.coin,
          result,
          'swap',
          transaction.id,
        );
        transaction.chainAction = { ...chainAction, result };
        return true;
      },
    });
    return transaction;
  };

  /** Credits the transfer as a deposit if the address belongs to the exchange. */
  const deliverTransfer = (delivery: Omit<Delivery, 'why'>) => {
    const { token, amount, to, hash } = delivery;
    const entry = entryOf(token);
    chain.deliver({ ...delivery, why: 'transfer' });
    const owner = entry?.canDeposit ? ownerOf(world, entry, to, '') : undefined;
    if (!entry || !owner) return;
    const deposit = { userId: owner.userId, entry, amount, address: to, tag: '' };
    // The exchange stores hashes without "0x".
    movements.deposit(deposit, depositOutcomeOf(world, core, deposit)).txid = hash.slice(2);
  };

  const transfer = ({ gas, ...sender }: Sender, token: ChainToken, amount: Money, to: string) => {
    checkAmount(amount);
    checkGas(gas, gasFor.transfer(token));
    const wallet = chain.walletOf(sender.userId);
    // Rejects the own wallet, the placeholder address of ETH, the zero address and contracts of tokens.
    if ([wallet, ethAddress, `0x${'0'.repeat(40)}`].includes(to) || tokenAt(to))
      throw new RejectedRequestError(40010200, 'nothing can be sent there');
    const transaction = chain.submit({
      ...sender,
      gas,
      chainAction: { type: 'transfer_out', token, amount, to },
      act: (reserved) => {
        if (token.isHoneypot) return false;
        const { id, hash = '' } = transaction;
        deliverTransfer({
          from: { ledgerAccount: reserved, address: wallet },
          to,
          token,
          amount,
          hash,
          of: id,
        });
        return true;
      },
    });
    return transaction;
  };

  return {
    ...chain,
    allowanceOf,
    quote,
    approve,
    swap,
    transfer,
    /** Transfers to the user's exchange account. */
    toExchange: (sender: Sender, token: ChainToken, amount: Money) => {
      const entry = entryOf(token);
      if (!entry?.canDeposit)
        throw new RejectedRequestError(40010300, `the exchange takes no ${token.symbol} of this chain`);
      return transfer(sender, token, amount, depositAddressOf(entry, sender.userId).address);
    },
    /** Whether the balance covers an amount of ETH and the medium fee. `limit`: gas limit. */
    canPay: (userId: string, amount: Money, limit: bigint) => {
      const [, medium] = feeOptionsAt(events.now());
      const fee = medium ? feeOf({ ...medium.fees, limit }) : 0n;
      return amount + fee <= chain.balanceOf(userId, eth);
    },
  };
};
export type Onchain = ReturnType<typeof createOperations>;
