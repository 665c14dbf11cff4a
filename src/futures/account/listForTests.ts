import { firstValueFrom } from 'rxjs';
import { promisedList } from '@/network/answer/fields';
import type { Fields } from '@/network/request/ask';
import { askFutures } from '@/trade_api/futuresRequests';

/** A list as the futures service has it now, for tests. */
export const listForTests = async (path: string, name?: string, query?: Fields) =>
  promisedList(await firstValueFrom(askFutures(path, query)), name);
