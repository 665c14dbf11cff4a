// Simulates the server's records of signed-in devices.

import { createHmac, randomBytes } from 'node:crypto';
import { demoAccount } from '../core/demoAccount';
import { oncePerWorld } from '../core/oncePerWorld';
import type { World } from '../core/service';
import { day, minute } from '../core/spans';
import { type Account, demoAccountOf } from './accounts';
import { RejectedRequestError } from './RejectedRequestError';

/** Sign-in of an account on one device. */
export interface SignIn {
  /** Identifies the sign-in in the user's list of devices. */
  tokenId: string;
  account: Account;
  refreshToken: string;
  refreshExpiresAt: number;
  /** Expiry time of each access token. */
  accessTokens: Map<string, number>;
  clientId: string;
  deviceId: string;
  platform: string;
  time: number;
}

const accessLifetime = 30 * minute;

const signInsIn = oncePerWorld((): SignIn[] => []);

const encode = (data: object) => Buffer.from(JSON.stringify(data)).toString('base64url');
const createRandomToken = () => randomBytes(24).toString('base64url');

const createAccessToken = (world: World, signIn: SignIn) => {
  const expire_at = world.clock.now() + accessLifetime;
  // In the form of a JWT, as the app reads the device id from the payload.
  const token = [
    encode({ typ: 'JWT' }),
    encode({ data: { device_id: signIn.deviceId } }),
    createRandomToken(),
  ].join('.');
  signIn.accessTokens.set(token, expire_at);
  return { token, expire_at };
};

interface Device {
  client_id?: unknown;
  device_id?: unknown;
  keep_login_state?: unknown;
}

/** Signs an account in on a device and returns its tokens. */
export const signIn = (world: World, account: Account, device: Device, platform: string) => {
  const time = world.clock.now();
  const entry: SignIn = {
    tokenId: createRandomToken(),
    account,
    refreshToken: createRandomToken(),
    refreshExpiresAt: time + (device.keep_login_state === false ? 7 : 30) * day,
    accessTokens: new Map(),
    clientId: String(device.client_id),
    deviceId: String(device.device_id),
    platform,
    time,
  };
  const signIns = signInsIn(world);
  // A device has one sign-in for each account. A new one replaces it.
  const earlierIndex = signIns.findIndex(
    (other) => other.account === account && other.deviceId === entry.deviceId,
  );
  if (earlierIndex >= 0) signIns.splice(earlierIndex, 1);
  signIns.push(entry);
  return {
    access_token: createAccessToken(world, entry),
    refresh_token: { token: entry.refreshToken, expire_at: entry.refreshExpiresAt },
  };
};

export const renewAccessToken = (world: World, refreshToken: unknown) => {
  const entry = signInsIn(world).find((other) => other.refreshToken === refreshToken);
  if (!entry || entry.refreshExpiresAt <= world.clock.now())
    throw new RejectedRequestError(-16202, 'sign-in expired');
  return { access_token: createAccessToken(world, entry) };
};

/** The header can contain several tokens, separated by "|". The access token comes first. */
const accessTokenOf = (authorization = '') => authorization.replace(/^Bearer /, '').split('|', 1)[0] ?? '';

/** Undefined for invalid tokens, and for the token of the demo account, which is valid without a sign-in. */
export const signInOf = (world: World, authorization?: string): SignIn | undefined => {
  const token = accessTokenOf(authorization);
  return signInsIn(world).find(({ accessTokens }) => (accessTokens.get(token) ?? 0) > world.clock.now());
};

/** Expiry of the request's access token. The demo account's token never expires, so it always gets the expiry of a new one. */
export const accessExpiryOf = (world: World, authorization?: string): number =>
  signInOf(world, authorization)?.accessTokens.get(accessTokenOf(authorization)) ??
  world.clock.now() + accessLifetime;

/** Account of the header's access token; undefined if the token is missing or invalid. */
export const accountOf = (world: World, authorization?: string): Account | undefined =>
  accessTokenOf(authorization) === demoAccount.awsToken
    ? demoAccountOf(world)
    : signInOf(world, authorization)?.account;

export const signInsOf = (world: World, account: Account) =>
  signInsIn(world).filter((entry) => entry.account === account);

/**
 * Finds the sign-in that a "sign-out order" ends. Such an order is a hash of the refresh token. The app stores it until the
 * service responds, which is safer than storing the token, as the order allows nothing else.
 */
export const signInOfSignOutOrder = (
  world: World,
  { device_id, order }: { device_id?: unknown; order?: unknown },
) =>
  signInsIn(world).find(({ refreshToken, deviceId }) => {
    const expected = createHmac('sha256', refreshToken).update(`end sign-in ${deviceId}`).digest('base64');
    return deviceId === device_id && expected === order;
  });

/** Signs devices out, which invalidates their tokens. */
export const signOut = (world: World, signInsToEnd: SignIn[]) => {
  const signIns = signInsIn(world);
  for (const entry of signInsToEnd) signIns.splice(signIns.indexOf(entry), 1);
};
