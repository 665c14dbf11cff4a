// Creates the simulated on-chain history of the demo account.

import { day, minute } from '../core/spans';
import type { ExchangeCore } from '../exchange/core';
import { houseAccount } from '../exchange/ledger';
import { money } from '../exchange/money';
import { feeOptionsAt, type Gas } from './chain/blocks';
import { hashOf } from './chain/transactions';
import { routerAddress } from './money/quotes';
import { toUnits } from './money/units';
import { gasFor, type Onchain } from './operations/operations';
import { type ChainToken, chainTokens, eth, oddTokens, tokenOfCoin } from './tokens';

const requireTokenOf = (coin: string): ChainToken => {
  const token = tokenOfCoin(coin);
  if (!token) throw new Error(`The chain has no ${coin}`);
  return token;
};
const externalAddresses = [`0x${'7e57'.repeat(10)}`, `0x${'b0a7'.repeat(10)}`] as const;

/**
 * Plays the history of the demo account's on-chain wallet, up to `now`, the start of the sandbox. One transfer is still pending
 * because of its low fee.
 */
export const playDemoChain = ({ events }: ExchangeCore, onchain: Onchain, userId: string, now: number) => {
  const start = events.now();
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);
  const [usdt, usdc, link] = [requireTokenOf('USDT'), requireTokenOf('USDC'), requireTokenOf('LINK')];
  // Tokens that aren't traded on the exchange have their address instead of a coin.
  const meme = chainTokens.find(({ coin, address }) => coin === address) ?? link;
  const wallet = onchain.walletOf(userId);

  const withFastFees = (limit: bigint) => {
    const [, , fastFees] = feeOptionsAt(events.now());
    const gas: Gas = { base: 0n, priority: 0n, ...fastFees?.fees, limit };
    return { userId, gas };
  };
  const receive = (token: ChainToken, amount: string) =>
    onchain.deliver({
      from: { ledgerAccount: houseAccount, address: externalAddresses[0] },
      to: wallet,
      token,
      amount: money(amount),
      hash: hashOf(`${token.address} ${amount}`),
      // `why` is the type of the ledger entry, `of` the id of the transfer that it belongs to.
      why: 'transfer',
      of: 'demo',
    });
  /** `slippage` is the accepted price change in percent. */
  const swap = (token: ChainToken, amount: string, bought: ChainToken, slippage = '1') => {
    const { minAmount } = onchain.quote(token, money(amount), bought, slippage);
    onchain.swap(withFastFees(gasFor.swap(token, bought)), {
      token,
      amount: money(amount),
      bought,
      minAmount,
    });
  };
  const approve = (token: ChainToken, amount: string) =>
    onchain.approve(
      withFastFees(gasFor.approve()),
      token,
      BigInt(toUnits(token, money(amount))),
      routerAddress,
    );
  const send = (token: ChainToken, amount: string) =>
    onchain.transfer(withFastFees(gasFor.transfer(token)), token, money(amount), externalAddresses[1]);

  afterDays(1, () => receive(eth, '2.4'));
  afterDays(2, () => receive(usdt, '850.25'));
  afterDays(4, () => swap(eth, '0.6', usdc));
  // Swaps of tokens require an allowance. This one is enough for both swaps of USDC.
  afterDays(6, () => approve(usdc, '900'));
  afterDays(6.1, () => swap(usdc, '400', link));
  afterDays(9, () => send(usdt, '120'));
  afterDays(11, () => swap(eth, '0.15', meme, '3'));
  // Unsolicited token with a misleading name.
  afterDays(14, () => receive(oddTokens.falseEth, '5'));
  // Unsolicited as well, and nearly worthless.
  afterDays(16, () => receive(oddTokens.speck, '48000000'));
  afterDays(18, () => {
    onchain.failNext();
    swap(usdc, '100', eth);
  });
  // A transfer whose fee is too low for any block. The user cancels it a minute later, while it is still pending.
  afterDays(21, () => {
    const { id } = onchain.transfer(
      { userId, gas: { base: 1n, priority: 1n, limit: gasFor.transfer(eth) } },
      eth,
      money('0.25'),
      externalAddresses[1],
    );
    events.at(events.now() + minute, () => {
      const [, , fastFees] = feeOptionsAt(events.now());
      // `true`: replaces it by a cancellation.
      if (fastFees) onchain.replace(userId, id, fastFees.fees, true);
    });
  });
  // A token that can't be divided.
  afterDays(25, () => receive(oddTokens.whole, '2'));
  events.at(now - 20 * minute, () => {
    // Still pending when the sandbox starts, as its fee is too low.
    const gas = { base: 2_000_000_000n, priority: 50_000_000n, limit: gasFor.transfer(usdt) };
    onchain.transfer({ userId, gas }, usdt, money('75'), externalAddresses[1]);
  });
};
