import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { ErrorGenerate, TradeHttpErrorCode } from '@/network/request/errors';
import type { HMAccountTokenStorageImpl } from './HMAccountTokenStorageImpl';
import { HMAccountTokenUsage, readToken, type TokenRecord } from './TokenRecord';

/** Tokens are renewed this many milliseconds before they expire, as requests take time. */
export const renewalLeadTime = 30_000;
/** Lifetime in milliseconds of tokens without an expiry time. */
const defaultLifetime = 5 * minute;

const unauthorized = () => ErrorGenerate.generateError(TradeHttpErrorCode.tokenUnAuthorized, 'UnAuthorized');

/** Stores the tokens. Renews the access token once for all waiting requests. */
export class TokenManager {
  /** When the access token was stored. Unknown after a restart: tokens without an expiry time are then renewed. */
  private storedAt = Number.NEGATIVE_INFINITY;
  /** The renewal in progress, and its refresh token. After a change of the user, another one can start before it ends. */
  private renewal?: { refresh: TokenRecord | null; tokens: Promise<{ token: string }> };

  constructor(
    private readonly storage: () => HMAccountTokenStorageImpl,
    /** Requests new tokens from the service. */
    private readonly renew: (refreshToken: string) => Promise<unknown>,
  ) {}

  setAccessToken = (record: TokenRecord | null) => this.storage().setToken('access', record);
  setRefreshToken = (record: TokenRecord | null) => this.storage().setToken('refresh', record);

  /** Stores the tokens of a result. Missing kinds keep their old token. */
  async saveTokens(result: unknown) {
    const access = readToken(result, HMAccountTokenUsage.access);
    const refresh = readToken(result, HMAccountTokenUsage.refresh);
    if (access) this.storedAt = now();
    await Promise.all([access && this.setAccessToken(access), refresh && this.setRefreshToken(refresh)]);
  }

  async clear() {
    await Promise.all([this.setAccessToken(null), this.setRefreshToken(null)]);
  }

  getRefreshToken = () => this.storage().getToken('refresh')?.token;

  /** `mustRenew` requests a new token even if the current one is valid. */
  getAccessToken({ mustRenew = false }: { mustRenew?: boolean } = {}): Promise<{ token: string }> {
    const access = this.storage().getToken('access');
    // `expireAt` is 0 if the server omits it.
    const expireAt = access?.expireAt || this.storedAt + defaultLifetime;
    const isValid = access && expireAt > now() + renewalLeadTime;
    if (isValid && !mustRenew) return Promise.resolve({ token: access.token });
    const refresh = this.storage().getToken('refresh');
    // All waiting requests share one renewal.
    if (this.renewal?.refresh === refresh) return this.renewal.tokens;
    const tokens = this.renewTokens(refresh).finally(() => {
      if (this.renewal === renewal) this.renewal = undefined;
    });
    const renewal = { refresh, tokens };
    this.renewal = renewal;
    return tokens;
  }

  private async renewTokens(refresh: TokenRecord | null): Promise<{ token: string }> {
    if (!refresh) throw unauthorized();
    const outcome = await this.renew(refresh.token).then(
      (result) => ({ result }),
      (error: unknown) => ({ error }),
    );
    // The user has signed out meanwhile. Their requests must not continue with the next user's token.
    if (this.storage().getToken('refresh') !== refresh) throw unauthorized();
    if ('error' in outcome) throw outcome.error;
    const access = readToken(outcome.result, HMAccountTokenUsage.access);
    if (!access?.token) throw new Error('The account service has renewed no token');
    await this.saveTokens(outcome.result);
    return { token: access.token };
  }
}
