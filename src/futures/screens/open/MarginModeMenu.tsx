import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { reportOutcome } from '@/change/reportOutcome';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { setSymbolMarginType, useFuturesSymbolTradeInfo } from '@/futures/account/symbolSettings';
import { ownBalance } from '@/futures/open/investmentSource';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { GetAppPreferences } from '@/order/choices/appPreferences';
import { confirmLeavingPropTrading } from './confirmLeavingPropTrading';
import { useOrderSettingStyle } from './useOrderSettingStyle';

// Margin modes decide what a position can lose:
// - `CROSS`: all the money in the futures account.
// - `ISOLATED`: the margin of the position. Further orders in the same direction increase it.
// - `COMPLETELY_ISOLATED`, the one-click mode: also its own margin, but each order opens a position of its own.

/** Sent when the user selects a mode. There is none for `CROSS`. */
const analyticsEvents = {
  ISOLATED: 'futures_marginmode_isolated_click',
  COMPLETELY_ISOLATED: 'futures_marginmode_multi_click',
} as const;

/**
 * Selects the margin mode of a pair. Empty while loading, and without a futures account. Coin-margined pairs only have the
 * one-click mode.
 */
export const MarginModeMenu = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const st = useStr();
  const hasAccount = useHasFuturesAccount();
  const settings = useFuturesSymbolTradeInfo(symbol.symbol, hasAccount);
  const assetMode = usePartOfUserValue(customAssets, (asset) => asset?.assets_margin_mode, hasAccount);
  /** What a cross position can lose. Undefined if unknown, and until the account is loaded. */
  const crossRisk = () => {
    if (assetMode === 'unknown') return undefined;
    // In multi-asset mode, all coins except the demo currency pay for losses.
    if (assetMode === 'MULTI' && !isVirtualSymbol(symbol.symbol)) return st('future_trade_cross_all_desc');
    return assetMode && st('future_trade_cross_desc', { coin: symbol.quoteDisplay });
  };
  const isCoinMargined = SymbolUtils.isFuturesCMSymbol(symbol);
  const marginType = isCoinMargined ? 'COMPLETELY_ISOLATED' : settings?.marginType;
  const manualModes = [
    {
      value: 'CROSS',
      label: st('future_trade_cross_short'),
      detail: crossRisk(),
      disabled: isCoinMargined,
    },
    {
      value: 'ISOLATED',
      label: st('future_trade_isolated_short'),
      detail: st('future_trade_isolated_desc'),
      disabled: isCoinMargined,
    },
  ] as const;
  const oneClick = {
    value: 'COMPLETELY_ISOLATED',
    label: st('comp_isolated_margin_type'),
    detail: st('comp_isolated_margin_type_desc'),
  } as const;
  return (
    <SimpleDropDownSelector
      label={st('futures_margin_mode')}
      value={marginType}
      style={useOrderSettingStyle()}
      options={marginType ? [...manualModes, oneClick] : []}
      onSelect={async (mode) => {
        if (mode === marginType) return;
        // In prop trading, the exchange pays for the user's positions. This is only possible in one-click mode.
        if (mode !== 'COMPLETELY_ISOLATED' && GetAppPreferences('isPropTrading')) {
          if (!(await confirmLeavingPropTrading(st('one_click_own_money')))) return;
          selectInvestmentSource(ownBalance);
        }
        if (mode !== 'CROSS') getTradeDependencyInstance().report(analyticsEvents[mode]);
        void setSymbolMarginType(
          { symbol: symbol.symbol, mode },
          reportOutcome(st('change_success_tip')),
          settings,
        );
      }}
    />
  );
};
