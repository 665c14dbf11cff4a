import { DataReportTool } from '@/base/report/DataReportTool';
import { navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { reportOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import { AlertOb } from '@/component/alert/AlertOb';
import { OPTION_DETAIL_KEY, type SelectorOption } from '@/component/choice/DropDownSelector';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { missingMarginAtLeverage } from '@/futures/account/missingMargin';
import { updateFutureLeverageV2, useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { highLeverageThreshold, useLeverageConfigRow } from '@/futures/pair/leverageTiers';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { askLeverage } from '@/futures/screens/open/askLeverage';
import { checkTraderAccountEnable } from '@/futures/screens/open/futuresGate';
import { generateLeverageOptions } from '@/futures/screens/open/leverageOptions';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { now } from '@/network/clock/now';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';

/** The leverage of a pair, and functions to change it. */
export const useSettingLeverageSheet = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const settings = useFuturesSymbolTradeInfo(symbol.symbol, useHasFuturesAccount());
  const leverage = settings?.leverage;
  const { maxLeverage } = useLeverageConfigRow(symbol.symbol, leverage);
  /** Warns of a high leverage. The user can turn this warning off, also in the page's menu. */
  const confirm = () =>
    AlertOb({
      title: st('adjust_leverage'),
      content: st('adjust_leverage_tips'),
      okText: st('trade_enter'),
      onDontShowAgain: () => SetAppPreferences('settingLeverage', false),
    });

  const change = async (next: number) => {
    if (next === leverage) return;
    const startTime = now();
    const needsConfirmation = next >= highLeverageThreshold && GetAppPreferences('settingLeverage');
    const report = reportOutcome(st('change_success_tip'));
    const { status } = await updateFutureLeverageV2(
      { symbol: symbol.symbol, leverage: next },
      // Demo money can't be transferred.
      isVirtualSymbol(symbol.symbol) ? (outcome) => report(withoutTopUp(outcome)) : report,
      needsConfirmation ? confirm : undefined,
      settings,
    );
    if (status === 'accepted')
      DataReportTool.reportEvent('ngv_trade_Switchleverage', [DATA_REPORT_CHANNEL.enumFirebase], {
        duration: now() - startTime,
      });
  };
  /** Opens the sheet for the leverage, with `value` selected. */
  const presentSettingLeverage = (value = leverage) => {
    if (value === undefined || !checkTraderAccountEnable(navigationContainerRef)) return;
    askLeverage({ symbol, value }).subscribe((next) => void change(next));
  };
  const selectLeverage = (next: number) => {
    const positions = customAssets.read()?.positionMap[symbol.symbol] ?? [];
    // If the change moves margin, the sheet opens to show how much.
    return missingMarginAtLeverage(positions, next).isZero()
      ? void change(next)
      : presentSettingLeverage(next);
  };
  return {
    /** Undefined while loading. */
    leverage,
    leverageOptions: leverage === undefined ? [] : generateLeverageOptions(maxLeverage, leverage, st),
    presentSettingLeverage: () => presentSettingLeverage(),
    changeLeverageWithSelectedOption: ({ value }: SelectorOption) =>
      // The last option of the menu is not a leverage: it opens the sheet for any other one.
      value === OPTION_DETAIL_KEY ? presentSettingLeverage() : selectLeverage(Number(value)),
  };
};
