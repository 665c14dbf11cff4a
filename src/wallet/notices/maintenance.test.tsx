import { renderHook, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { Network } from '@/network/request/Network';
import { MaintenanceLocation, useMaintenance } from './maintenance';

test('a notice that says nothing is none', async () => {
  lendForTests('http://127.0.0.1:1');
  const location_map = { 3: { id: 1, content: 'ETH rests tonight.' }, 4: {}, 5: { id: 2 } };
  vi.spyOn(Network, 'get').mockReturnValue(of({ location_map }) as never);
  const { deposit, withdraw, transfer } = MaintenanceLocation;
  const { result } = renderHook(() => ({
    told: useMaintenance(deposit)[0]?.content,
    others: [useMaintenance(withdraw)[0], useMaintenance(transfer)[0]],
  }));
  await waitFor(() => expect(result.current.told).toBe('ETH rests tonight.'));
  expect(result.current.others).toEqual([undefined, undefined]);
});
