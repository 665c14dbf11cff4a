// Lists the coins for simulated deposits and withdrawals.

import { createHash } from 'node:crypto';
import { formatMoney, money } from '../exchange/money';
import { coinNames } from '../market/catalogue/coinNames';
import { isPlain, spotCoins } from '../market/coins';
import { type Chain, type ChainName, chains } from './chains';

/** A coin on one of its chains. */
export interface ChainCoin {
  /** Such as "USDT_TRC20". */
  code: string;
  coin: string;
  chain: Chain;
  /** Amounts in the coin, as texts. */
  fee: string;
  minDeposit: string;
  minWithdrawal: string;
  decimals: number;
  canDeposit: boolean;
  canWithdraw: boolean;
  isInMaintenance: boolean;
  contract?: string;
  /** Days for which new deposits can't be withdrawn. */
  heldDays: number;
}

/** Native coins of chains, which have no contract. */
const nativeCoins: Partial<Record<ChainName, string>> = {
  BTC: 'BTC',
  ERC20: 'ETH',
  BEP20: 'BNB',
  SOL: 'SOL',
  XRP: 'XRP',
  TON: 'TON',
  DOGE: 'DOGE',
  LTC: 'LTC',
  ADA: 'ADA',
  AVAX: 'AVAX',
  DOT: 'DOT',
};
/** Real contract addresses, which apps contain as constants. */
const knownContracts: Partial<Record<string, string>> = {
  'USDT ERC20': '0xdac17f958d2ee523a2206206994597c13d831ec7',
  'USDT TRC20': 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t',
};
const contractOf = (coin: string, chain: ChainName) => {
  if (nativeCoins[chain] === coin) return undefined;
  const coinAndChain = `${coin} ${chain}`;
  return knownContracts[coinAndChain] ?? `0x${createHash('sha1').update(coinAndChain).digest('hex')}`;
};

/** Codes of coins for which each of these operations is disabled. */
const disabledCodes = {
  canDeposit: new Set(['USDT_SOL', 'AVAX_AVAX']),
  canWithdraw: new Set(['USDC_SOL', 'AVAX_AVAX']),
};

const onChain = (coin: string, chain: ChainName, fee: string, decimals = 8): ChainCoin => {
  const code = `${coin}_${chain}`;
  return {
    code,
    coin,
    chain: chains[chain],
    fee,
    minDeposit: fee,
    minWithdrawal: formatMoney(money(fee) * 10n),
    decimals,
    canDeposit: !disabledCodes.canDeposit.has(code),
    canWithdraw: !disabledCodes.canWithdraw.has(code),
    isInMaintenance: code === 'AVAX_AVAX',
    contract: contractOf(coin, chain),
    heldDays: coin === 'ADA' ? 1 : 0,
  };
};

const mainCoins: ChainCoin[] = [
  onChain('USDT', 'TRC20', '1', 6),
  onChain('USDT', 'ERC20', '2.5', 6),
  onChain('USDT', 'BEP20', '0.3'),
  onChain('USDT', 'TON', '0.2', 6),
  onChain('USDT', 'SOL', '0.5', 6),
  onChain('BTC', 'BTC', '0.00005'),
  onChain('BTC', 'BEP20', '0.000005'),
  onChain('ETH', 'ERC20', '0.0008'),
  onChain('ETH', 'ARBITRUM', '0.0001'),
  onChain('BNB', 'BEP20', '0.0005'),
  onChain('SOL', 'SOL', '0.005'),
  onChain('XRP', 'XRP', '0.2', 6),
  onChain('DOGE', 'DOGE', '4'),
  onChain('ADA', 'ADA', '0.8', 6),
  onChain('TON', 'TON', '0.05'),
  onChain('AVAX', 'AVAX', '0.01'),
  onChain('LINK', 'ERC20', '0.2'),
  onChain('LINK', 'BEP20', '0.01'),
  onChain('DOT', 'DOT', '0.08'),
  onChain('LTC', 'LTC', '0.0005'),
  onChain('USDC', 'ERC20', '2.5', 6),
  onChain('USDC', 'BEP20', '0.3'),
  onChain('USDC', 'SOL', '0.5', 6),
];
const mainCoinNames = new Set(mainCoins.map(({ coin }) => coin));

/** Other coins, except stablecoins and tokens of assets such as stocks. Each has one chain, and a fee worth about two dollars. */
const otherCoins = spotCoins
  .filter((coin) => isPlain(coin) && !mainCoinNames.has(coin.name))
  .slice(0, 150)
  .map(({ name, price }) => {
    // Shows at least two digits of the fee.
    const decimals = Math.max(0, Math.ceil(Math.log10(price / 2)) + 1);
    return onChain(name, 'ERC20', (2 / price).toFixed(decimals));
  });

export const chainCoins: readonly ChainCoin[] = [...mainCoins, ...otherCoins];

const byCode = new Map(chainCoins.map((entry) => [entry.code, entry]));
export const chainCoinOf = (code: unknown): ChainCoin | undefined => byCode.get(String(code));

export const chainCoinToWire = (entry: ChainCoin) => ({
  name: entry.coin,
  display_name: entry.coin,
  full_name: coinNames.get(entry.coin) ?? entry.coin,
  code: entry.code,
  protocol: entry.chain.name,
  fee: entry.fee,
  limits: {
    deposit: { min: entry.minDeposit },
    withdraw: { min: entry.minWithdrawal },
  },
  precision: entry.decimals,
  tx_type: 'DEPOSIT,WITHDRAW',
  deposit: entry.canDeposit,
  withdraw: entry.canWithdraw,
  maintain: entry.isInMaintenance,
  no_reserve: false,
  trade_confirmation: entry.chain.confirmations,
  has_tag: entry.chain.hasMemo ? '1' : '0',
  contract_address: entry.contract,
  tplusn_days: entry.heldDays,
  wallet_type: 0,
});
