/*
 * Requests details of one coin or of several, and finds meme coins by contract address. Each
 * function returns an observable whose raw response is converted before subscribers see it. The
 * URL is put together when the function is called, so subscribing again to the same observable
 * keeps its host.
 */
import { map } from 'rxjs';
import {
  defineRecord,
  id,
  requireList,
  toOptionalId,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { PRODUCT_TYPE } from '@/network/edition/edition';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

/** Information about a coin. */
export interface CoinEncyclopedia {
  coin: string;
  contract_address?: string;
  /** Unconverted fields, such as `description` and `circulate`, the circulating supply. */
  [otherFields: string]: unknown;
}

const readCoin = (response: unknown): CoinEncyclopedia => {
  const { contract_address, ...otherFields } = toRecordOrEmpty(response);
  // The converted fields come after the spread so that they replace the raw `coin`. A coin without
  // a usable id gets an empty string, which keeps `coin` a string for callers.
  return {
    ...otherFields,
    coin: toOptionalId(otherFields.coin) ?? '',
    contract_address: toOptionalText(contract_address),
  };
};

/** A meme coin that was found by its contract address. */
const readMeme = defineRecord({ base: id(), quote: id(), contract_address: id() });
export type MemeInfo = ReturnType<typeof readMeme>;

/**
 * A function, so that the host is looked up for each request and not once on import.
 */
const host = () => hosts().quotation;

/** The edition for the United States loads single coins from another server. */
const coinInfoHost = () => {
  const dependencies = getTradeDependencyInstance();
  return dependencies.getProductType() === PRODUCT_TYPE.VELKOR_US_V2
    ? dependencies.getRunTimeHost().coinCapHost
    : host();
};

export const getCoinEncyclopedia = (data: { base: string }) =>
  Network.get({ url: `${coinInfoHost()}/coin_encyclopedia`, data }).pipe(map(readCoin));

export const getCoinEncyclopediaByBatch = (data: { base_list: string[] }) =>
  Network.post({ url: `${host()}/coin_encyclopedia/batch`, data }).pipe(
    map((response) => toRecordList(response).map(readCoin)),
  );

export const getMemeInfoFromAddress = (data: { contract_address: string }) =>
  Network.get({ url: `${host()}/meme/search_address`, data }).pipe(
    map((response) => requireList(response, 'items').map(readMeme)),
  );
