import { firstValueFrom } from 'rxjs';
import { askFutures } from '@/futures/requests';
import { requireList } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';

/** Fetches a list of the futures service. */
export const listForTests = async (path: string, name?: string, query?: Fields) =>
  requireList(await firstValueFrom(askFutures(path, query)), name);
