/** Rejects if a promise takes longer than `limit` milliseconds. */
export const withTimeout = <T>(work: Promise<T>, limit = 15_000): Promise<T> =>
  new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error(`not done after ${limit} ms`)), limit);
    void work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
