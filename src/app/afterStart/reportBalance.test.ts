import { setTimeout } from 'node:timers/promises';
import { BehaviorSubject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { DataReportTool } from '@/base/report/DataReportTool';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { reportBalance } from './reportBalance';

test('reports the balance of each user once, and nothing for guests', async () => {
  const sandbox = await startSandbox();
  const user = new BehaviorSubject<string | undefined>(undefined);
  setDependenciesForTests(sandbox.origin, { ...signedIn, getUserId: () => user, registerUserId: () => user });
  const report = vi.spyOn(DataReportTool, 'reportUserBalance');
  const reporting = reportBalance();
  // The user is a guest until an id arrives.
  expect(report).not.toHaveBeenCalled();
  user.next('10000001');
  await vi.waitFor(() => expect(report).toHaveBeenCalledExactlyOnceWith('10000001', expect.any(Number)));
  expect(report.mock.lastCall?.[1]).toBeGreaterThan(0);

  // The second user's balance can't be loaded. That of the first must not be reported instead.
  sandbox.faults.add({ path: '/', kind: 'drop' });
  user.next('10000002');
  // Clears the cached balance of the first user.
  notifyUserChange();
  await setTimeout(50);
  expect(report).toHaveBeenCalledOnce();
  reporting.unsubscribe();
  await sandbox.close();
});
