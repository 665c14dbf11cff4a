import { lastValueFrom } from 'rxjs';

/** Long enough to be seen. */
const shortest = 600;

/** What the user has. Its code is there for who is signed in, and for nobody else. */
export const refreshBalances = async (locale: string) => {
  const { RefreshBalancesFullObservable } = await import('@/wallet/balances/fullBalance');
  await lastValueFrom(RefreshBalancesFullObservable(locale), { defaultValue: undefined });
};

/** Waits for all parts of the page. Each tells by itself what it could not get. */
export const refreshHome = (parts: readonly unknown[]) =>
  Promise.allSettled([...parts, new Promise((resolve) => setTimeout(resolve, shortest))]);
