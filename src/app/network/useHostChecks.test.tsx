/*
 * Runs the hook against a mocked HTTP client, to prove that a successful status alone doesn't make
 * a host reachable.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { httpClient, type HttpReply } from '@/platform/connection/httpClient';
import { useHostChecks } from './useHostChecks';

/**
 * The status is 200 for both hosts, so only the type of `data` can decide the outcome.
 */
const reply = (data: unknown): HttpReply => ({ status: 200, headers: {}, data });

test('a host counts as reachable only with its own response', async () => {
  // The network of a hotel replaces the response of the first host with its own page.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) =>
    url.includes('timestamp') ? reply('<html>Welcome to the hotel</html>') : reply({ version: 1 }),
  );
  // The mocked replies are promises, so right after rendering both hosts are still pending.
  const { result } = renderHook(useHostChecks);
  expect(result.current.checks.map(({ state }) => state)).toEqual(['checking', 'checking']);
  await waitFor(() =>
    expect(result.current.checks.map(({ state }) => state)).toEqual(['unreachable', 'reachable']),
  );
});
