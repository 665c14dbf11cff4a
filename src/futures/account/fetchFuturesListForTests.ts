import { firstValueFrom } from 'rxjs';
import { queryFutures } from '@/futures/requests';
import { requireList } from '@/network/answer/fields';
import type { Fields } from '@/network/request/requests';

/** Fetches a list of the futures service. `name`: field that contains the list. Omit it if the response itself is the list. */
export const fetchFuturesListForTests = async (path: string, name?: string, query?: Fields) =>
  requireList(await firstValueFrom(queryFutures(path, query)), name);
