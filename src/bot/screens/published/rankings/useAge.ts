import { useStr } from '@/base/texts/translate';
import { unknown } from '@/bot/card/figureTexts';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

/** For how long a bot has run: "21 d", and on its first day "16 h". */
export const useAge = (startTime: number): string => {
  const st = useStr();
  if (!startTime) return unknown;
  const { day, hour } = DateUtils.getTimeLasting(Math.max(0, now() - startTime));
  return day ? `${day}${st('grid_order_lasting_day')}` : `${hour}${st('grid_order_lasting_hour')}`;
};
