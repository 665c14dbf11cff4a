/*
 * Checks the built address as plain text, and sends requests to a `data:` address, which needs no
 * server.
 */
import { expect, test } from 'vitest';
import { httpClient } from './httpClient';

test('keeps the slash of a pair in the query, as the servers sign it, and encodes everything else', () => {
  // The address already has a query, so these follow with `&`; `none` is left out.
  const params = { symbol: 'BTC.PERP/USDT', note: 'a&b=c?#', list: ['ETH/BTC'], none: undefined };
  expect(httpClient.getUri({ url: 'https://host/path?ts=1', params })).toBe(
    'https://host/path?ts=1&symbol=BTC.PERP/USDT&note=a%26b%3Dc%3F%23&list%5B%5D=ETH/BTC',
  );
});

test('sends nothing if the signal was aborted before', async () => {
  const url = 'data:application/json,{}';
  // Shows that the address works, so the rejection below comes from the signal.
  await expect(httpClient.request({ url })).resolves.toMatchObject({ status: 200 });
  await expect(httpClient.request({ url, signal: AbortSignal.abort() })).rejects.toThrow('Network Error');
});
