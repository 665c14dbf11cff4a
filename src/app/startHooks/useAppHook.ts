import { useEffect } from 'react';
import { useAppActive } from '@/base/activity/useAppActive';
import { withinTime } from '@/network/withinTime';
import { loadAllTexts } from '@/base/texts/loadAllTexts';
import { Log } from '@/network/log/Log';
import { DataReportTool } from '@/network/report/DataReportTool';
import { Constants } from '@/platform/constants';
import { areas } from '../areas';
import { checkNetwork } from './checkNetwork';
import { moveMarketSort } from './moveMarketSort';
import { refreshVisitorId } from './refreshVisitorId';
import { reportANR } from './reportANR';

const startDelay = 3000;
/** The account and live prices need no texts to begin. */
const textPatience = 3000;

/** Begins once the first page has been drawn. */
const startAreas = () => {
  const timer = setTimeout(async () => {
    await withinTime(loadAllTexts(), textPatience).catch((error: unknown) => Log.w('texts', error));
    for (const area of areas)
      for (const start of area.afterStart ?? [])
        (async () => start())().catch((error: unknown) => Log.e('afterStart', error));
  }, 0);
  return () => clearTimeout(timer);
};

/** Work of the first run, none of which the user waits for or hears of. */
const startQuietWork = () => {
  DataReportTool.report('main_router_pv');
  setTimeout(() => DataReportTool.report('app_start_pv'), startDelay);
  moveMarketSort();
  for (const work of [refreshVisitorId, reportANR]) work().catch(() => undefined);
  if (Constants.isDunra) return undefined;
  const checking = checkNetwork().subscribe({ error: () => {} });
  return () => checking.unsubscribe();
};

/** What runs beside all pages, for as long as the app does. */
export const useAppHook = () => {
  const isActive = useAppActive();
  useEffect(startAreas, []);
  useEffect(startQuietWork, []);
  useEffect(() => {
    if (isActive) DataReportTool.report('app_active_pv');
  }, [isActive]);
};
