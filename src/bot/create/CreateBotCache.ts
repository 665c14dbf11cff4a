import { map } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';

const KLINE_EXPANSION_KEY = 'KEY_CREATE_BOT_K_LINE_EXPANSION';

/** Whether the user wants to see the chart above the forms of new bots: one choice for all of them. */
export const CreateBotCache = {
  getKlineExpansion: () => LocalStorage.get(KLINE_EXPANSION_KEY).pipe(map((stored) => stored === '1')),
  setKlineExpansion: (isExpanded: boolean) => LocalStorage.set(KLINE_EXPANSION_KEY, isExpanded ? '1' : '0'),
};
