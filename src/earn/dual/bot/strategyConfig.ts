import { catchError, type Observable, of } from 'rxjs';
import { Network } from '@/network/request/Network';
import { hosts } from '@/trade_api/requests';

/** What a confirmation says about a strategy, by language. */
export interface StrategyConfig {
  invest_limit?: string | number;
  [language: string]: { notes?: readonly string[] } | string | number | undefined;
}

export const ConfigPath = {
  buythedip_config: 'buy_the_dip_base',
  buy_the_dip_pro: 'buy_the_dip_pro1',
  covered_gain: 'covered_gain_base',
  covered_gain_pro: 'covered_gain_pro1',
  dual_buy_sell_config: 'dual_buy_sell_config_v2',
  dual_buy_sell_bb_config: 'dual_buy_sell_bb_config',
} as const;
export type ConfigFile = (typeof ConfigPath)[keyof typeof ConfigPath];

const dip = [
  'Your money earns interest until the price falls to the one you have chosen. Then it buys the coin at that price.',
  'The price can fall further than that. The coin is then worth less than you have paid.',
];
const gain = [
  'Your coin earns interest until the price rises to the one you have chosen. Then it is sold at that price.',
  'The price can rise further than that. You then get less than the coin is worth.',
];
const again =
  'The money goes into the next investment by itself. You can close the bot at the end of each one.';
const cycle = [
  'Your money buys the coin at your lower price and sells it at your higher one, again and again, and earns interest in between.',
  'While the price lies below your lower one, the coin is worth less than you have paid.',
];

/** For when the files can't be read. */
export const LocalConfigData: Record<ConfigFile, StrategyConfig> = {
  buy_the_dip_base: { en: { notes: dip } },
  buy_the_dip_pro1: { en: { notes: [...dip, again] } },
  covered_gain_base: { en: { notes: gain } },
  covered_gain_pro1: { en: { notes: [...gain, again] } },
  dual_buy_sell_config_v2: { en: { notes: cycle } },
  dual_buy_sell_bb_config: {
    en: { notes: [...cycle, 'Both are coins: what you gain in one can be lost in dollars.'] },
  },
};

export const readStrategyConfig = (file: ConfigFile): Observable<StrategyConfig> =>
  Network.getCDN<StrategyConfig>(`${hosts().CONFIG_HOST}/${file}.json`).pipe(
    catchError(() => of(LocalConfigData[file])),
  );
