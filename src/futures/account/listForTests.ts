import { firstValueFrom } from 'rxjs';
import { askFutures } from '@/futures/requests';
import { requireList } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';

/** A list as the futures service has it now, for tests. */
export const listForTests = async (path: string, name?: string, query?: Fields) =>
  requireList(await firstValueFrom(askFutures(path, query)), name);
