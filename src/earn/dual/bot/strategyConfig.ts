import { catchError, map, type Observable, of } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

/**
 * Names of the files with the explanations of each strategy. "bb" stands for pairs of two coins, "pro" for strategies without a
 * fixed target price.
 */
export const ConfigPath = {
  buythedip_config: 'buy_the_dip_base',
  buy_the_dip_pro: 'buy_the_dip_pro1',
  covered_gain: 'covered_gain_base',
  covered_gain_pro: 'covered_gain_pro1',
  dual_buy_sell_config: 'dual_buy_sell_config_v2',
  dual_buy_sell_bb_config: 'dual_buy_sell_bb_config',
} as const;
export type ConfigFile = (typeof ConfigPath)[keyof typeof ConfigPath];

/** Text ids for languages that a file lacks, and for when it fails to load: users must be able to read about the risks. */
export const LocalConfigData: Record<ConfigFile, readonly PlainMessageId[]> = {
  buy_the_dip_base: ['dual_note_dip'],
  buy_the_dip_pro1: ['dual_note_dip'],
  covered_gain_base: ['dual_note_gain'],
  covered_gain_pro1: ['dual_note_gain'],
  dual_buy_sell_config_v2: ['dual_note_dip'],
  dual_buy_sell_bb_config: ['dual_note_dip', 'dual_note_coins'],
};

/** Explanations of a strategy for the confirmation page, by language. */
export const readStrategyConfig = (file: ConfigFile): Observable<Data> =>
  Network.getCDN(`${hosts().CONFIG_HOST}/${file}.json`).pipe(
    map(toRecordOrEmpty),
    catchError(() => of({})),
  );
