// Simulates the share codes of users.

import { randomInt } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { utcDayStart } from '../../core/clock';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { World } from '../../core/service';
import { formatMoney, type Money, money, parseMoney } from '../../exchange/money';
import type { JsonObject } from '../../market/wire';

/**
 * Products with rebates: the field name of each rate in requests, and the part of the fee that can be shared. All users have
 * the same level. In field names, `prep` stands for perpetual futures and `trelm` for the on-chain wallet.
 */
export const products = {
  spot: { name: 'param_ratio', rate: money('0.3') },
  futures: { name: 'prep_param_ratio', rate: money('0.3') },
  futuresBots: { name: 'prep_bot_param_ratio', rate: money('0.2') },
  onChain: { name: 'trelm_param_ratio', rate: money('0.1') },
} as const;
export type Product = keyof typeof products;
const productNames = Object.keys(products) as Product[];

/** Rebate level, named after the spot rate in percent. */
export const level = '30';

/** Invites new users. `parts` of their fees go back to them, the rest of the rebate to the code's owner. */
export interface ShareCode {
  code: string;
  userId: string;
  remark: string;
  parts: Record<Product, Money>;
  isDefault: boolean;
  createTime: number;
  /** Id of the request that created the code. The app uses it to find the code after a lost response. */
  clientId?: string;
}

const codesIn = oncePerWorld((): ShareCode[] => []);
const noParts = { spot: 0n, futures: 0n, futuresBots: 0n, onChain: 0n };

/** Every user has this code from the start. Its text contains the user id. */
const firstCodeOf = (userId: string): ShareCode => ({
  code: `V${userId}`,
  userId,
  remark: '',
  parts: noParts,
  isDefault: true,
  createTime: Date.UTC(2024, 0, 15),
});

export const codesOf = (world: World, userId: string): ShareCode[] => {
  const codes = codesIn(world);
  if (!codes.some((code) => code.userId === userId)) codes.push(firstCodeOf(userId));
  return codes.filter((code) => code.userId === userId);
};

export const defaultCodeOf = (world: World, userId: string): string =>
  codesOf(world, userId).find(({ isDefault }) => isDefault)?.code ?? '';

/** Finds a code. Also finds the first code of a user whose codes were never requested, by the user id in its text. */
export const findCode = (world: World, code: unknown): ShareCode | undefined => {
  const existing = codesIn(world).find((candidate) => candidate.code === code);
  const [, userId] = /^V(\w+)$/.exec(String(code)) ?? [];
  return (
    existing ?? (userId ? codesOf(world, userId).find((candidate) => candidate.code === code) : undefined)
  );
};

const codeCharacters = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
const drawCode = () =>
  Array.from({ length: 8 }, () => codeCharacters[randomInt(codeCharacters.length)]).join('');

const maxCodes = 20;
const maxRemarkLength = 20;
const maxChangesPerDay = 20;
const onePercent = money('0.01');

/** Reads the parts of the fee that a request contains, by product. */
const parseParts = (body: JsonObject): Partial<ShareCode['parts']> =>
  Object.fromEntries(
    productNames.flatMap((product) => {
      const { name, rate } = products[product];
      if (body[name] === undefined) return [];
      const part = parseMoney(body[name]);
      if (part === undefined || part < 0n || part % onePercent !== 0n)
        throw new RejectedRequestError(501005, 'a part is a whole percent');
      if (part > rate) throw new RejectedRequestError(501002, 'more than there is to share');
      return [[product, part]];
    }),
  );

const parseChange = (body: JsonObject) => {
  const remark = body.remark === undefined ? undefined : String(body.remark);
  if (remark !== undefined && [...remark].length > maxRemarkLength)
    throw new RejectedRequestError(501004, 'the remark is too long');
  return { remark, parts: parseParts(body), isDefault: Number(body.default) === 1 };
};

const makeDefault = (world: World, newDefault: ShareCode) => {
  for (const code of codesOf(world, newDefault.userId)) code.isDefault = code === newDefault;
};

export const createCode = (
  world: World,
  userId: string,
  body: JsonObject,
  time: number,
  code = drawCode(),
) => {
  const { remark = '', parts, isDefault } = parseChange(body);
  if (codesOf(world, userId).length >= maxCodes) throw new RejectedRequestError(501001, 'too many codes');
  const shareCode: ShareCode = {
    code,
    userId,
    remark,
    parts: { ...noParts, ...parts },
    isDefault: false,
    createTime: time,
    ...(typeof body.client_order_id === 'string' && { clientId: body.client_order_id }),
  };
  codesIn(world).push(shareCode);
  if (isDefault) makeDefault(world, shareCode);
  return shareCode;
};

/** Number of changes by user and day. */
const changesIn = oncePerWorld(() => new Map<string, { day: number; count: number }>());

const countChange = (world: World, userId: string, now: number) => {
  const day = utcDayStart(now);
  const todaysChanges = changesIn(world).get(userId);
  const count = todaysChanges?.day === day ? todaysChanges.count : 0;
  if (count >= maxChangesPerDay) throw new RejectedRequestError(501006, 'changed too often today');
  changesIn(world).set(userId, { day, count: count + 1 });
};

/** Changes the given fields. Requests without any difference don't count towards the daily limit. */
export const changeCode = (world: World, userId: string, body: JsonObject, now: number): ShareCode => {
  const shareCode = codesOf(world, userId).find(({ code }) => code === body.share_code);
  if (!shareCode) throw new RejectedRequestError(501003, 'no such code');
  const { remark = shareCode.remark, parts, isDefault } = parseChange(body);
  const hasChanged =
    remark !== shareCode.remark ||
    (isDefault && !shareCode.isDefault) ||
    productNames.some((product) => (parts[product] ?? shareCode.parts[product]) !== shareCode.parts[product]);
  if (!hasChanged) return shareCode;
  countChange(world, userId, now);
  shareCode.remark = remark;
  shareCode.parts = { ...shareCode.parts, ...parts };
  if (isDefault) makeDefault(world, shareCode);
  return shareCode;
};

export const partsToWire = ({ parts }: ShareCode) =>
  Object.fromEntries(productNames.map((product) => [products[product].name, formatMoney(parts[product])]));
