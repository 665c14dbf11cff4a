import { map } from 'rxjs';
import { LocalStorage } from '@/base/store/LocalStorage';

const KLINE_EXPANSION_KEY = 'KEY_CREATE_BOT_K_LINE_EXPANSION';

/** Whether the forms of new bots show the chart. */
export const CreateBotCache = {
  getKlineExpansion: () => LocalStorage.get(KLINE_EXPANSION_KEY).pipe(map((stored) => stored === '1')),
  setKlineExpansion: (isExpanded: boolean) => LocalStorage.set(KLINE_EXPANSION_KEY, isExpanded ? '1' : '0'),
};
