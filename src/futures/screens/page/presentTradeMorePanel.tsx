/*
 * Opens a sheet whose rows depend on the user and on the pair. A futures account adds the money
 * entry and the position mode, a demo pair changes that entry and removes the bot link, and the
 * one-click form drops two switches. The exported function reports the click and supplies the
 * callback that closes the sheet, which the entries call before they lead elsewhere. Position mode
 * and fees come from hooks shared with other screens, so the panel stores nothing itself.
 */
import { useIsLogin } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useBusy } from '@/change/busy';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { accountLockKey } from '@/futures/account/futuresAccount';
import { setPositionMode, usePositionMode } from '@/futures/account/positionMode';
import { DEFAULT_FEE_RATE, useKnownFeeRate } from '@/futures/pair/feeRates';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { useFuturesFAQConfig } from '@/futures/screens/help/futuresArticles';
import { useIsOneClick } from '@/futures/screens/oneClick/useIsOneClick';
import { useDemoMoney } from '@/futures/screens/open/useDemoMoney';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ratioText } from '@/network/number/ratioText';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';
import { PanelEntry, PanelNote, PanelValue } from '@/order/views/panelRows';
import { PreferenceSwitch } from '@/order/views/PreferenceSwitch';
import { ShareControlSetting } from '@/order/views/ShareControlSetting';

interface Props {
  symbol: ExchangeSymbol;
  /**
   * Has to be called before an entry leaves the panel, as the entries don't close the sheet by
   * themselves.
   */
  onDismiss: () => void;
}

/**
 * Formats one rate. The fees row calls it for maker and taker separately and joins the two texts
 * with a slash.
 */
const percent = (rate: string | number) => ratioText(rate, 4);

/** Selects one-way mode (one position per pair) or hedge mode (one per side). */
const PositionModeChoice = () => {
  const st = useStr();
  const mode = usePositionMode();
  // The same lock key as for other work on the account. While it is held, both tabs, 0 and 1, are
  // disabled, so the mode can't be switched in the middle of such work.
  const isChanging = useBusy(accountLockKey);
  // An unknown mode hides the whole choice. Without this check, the comparison below would fall
  // through to tab 1 and present hedge mode as the current setting.
  if (!mode) return null;
  return (
    <PanelNote title={st('futures_more_positions')}>
      <SliderBar
        items={[
          { title: st('futures_more_one_way'), value: 0 },
          { title: st('futures_more_hedge'), value: 1 },
        ]}
        value={mode === 'BUYSELL' ? 0 : 1}
        disabledItems={isChanging ? [0, 1] : []}
        onSelected={(tab) =>
          void setPositionMode(
            tab === 0 ? 'BUYSELL' : 'OPENCLOSE',
            reportOrderOutcome(st('change_success_tip')),
          )
        }
      />
    </PanelNote>
  );
};

/** `appPreferences` explains what the settings of the switches do. */
const TradeMorePanel = ({ symbol, onDismiss }: Props) => {
  const st = useStr();
  // Called for guests too, since hooks must run in the same order at every render; the default
  // rates then replace its result. For a logged-in user without known rates it is empty, and the
  // row shows '--'.
  const knownFees = useKnownFeeRate(symbol.symbol);
  // Guests see the default rates.
  const fees = useIsLogin() ? knownFees : DEFAULT_FEE_RATE;
  // Without an account, both the money entry and the position mode are left out, while fees and
  // links remain.
  const hasAccount = useHasFuturesAccount();
  // Used three times: for the title of the money entry, for its action, and to hide the bot link.
  // Title and action must depend on the same value, or the entry would do something other than it
  // says.
  const isDemo = isVirtualSymbol(symbol.symbol);
  // The one-click form neither confirms the leverage nor shows a cost: the user enters it.
  const isOneClick = useIsOneClick(symbol);
  // Fetched for real pairs as well, because a hook can't be called conditionally. Its text and
  // action are used for demo pairs only.
  const demoMoney = useDemoMoney();
  // The tutorial entry needs at least one article in the list.
  const hasTutorial = useFuturesFAQConfig().length > 0;
  return (
    <SheetFrame title={st('futures_more')} onClose={onDismiss}>
      {hasAccount && (
        <>
          <PanelEntry
            title={st(isDemo ? demoMoney.text : 'word_transfer')}
            onPress={() => {
              // Runs first in both cases, so the sheet is closed whether the demo action or the
              // transfer page follows.
              onDismiss();
              if (isDemo) demoMoney.onPress();
              // `isOnTheWay`: the transfer page closes after the transfer.
              else navigate('FutureAccountCoinTransfer', { coin: symbol.quote, isOnTheWay: true });
            }}
          />
          <PositionModeChoice />
        </>
      )}
      <PanelValue
        title={st('futures_more_fees')}
        value={fees ? `${percent(fees.maker)} / ${percent(fees.taker)}` : '--'}
      />
      {hasTutorial && (
        <PanelEntry
          title={st('futures_tutorial')}
          onPress={() => {
            onDismiss();
            navigate('FuturesFAQPage');
          }}
        />
      )}
      {!isDemo && (
        <PanelEntry
          title={st('futures_more_bot')}
          onPress={() => {
            // Reached for real pairs only. The pair is handed over as `initSymbol`, so the bot
            // page starts from the one that the panel was opened for.
            onDismiss();
            navigate('CreateBotDetails', { botType: ExchangeOrderType.gridV4Futures, initSymbol: symbol });
          }}
        />
      )}
      <PanelEntry
        title={st('futures_more_join')}
        onPress={() => {
          // Offered to everyone, guests included, as it depends neither on the account nor on the
          // pair.
          onDismiss();
          navigate('PostsPage');
        }}
      />
      {USStocksTokenUtils.isUSStocksTokenFuture(symbol) && (
        <PanelNote title={st('futures_more_stocks')} text={st('futures_more_stocks_about')} />
      )}
      <PreferenceSwitch name="tradeOrder" title={st('futures_more_confirm')} />
      <PreferenceSwitch name="showChaseOrderConfirm" title={st('futures_more_confirm_chase')} />
      {!isOneClick && <PreferenceSwitch name="settingLeverage" title={st('futures_more_leverage')} />}
      <PreferenceSwitch name="enableFuturesSlippageConfirm" title={st('futures_more_slippage')} />
      <PreferenceSwitch name="enableFuturesCloseSlippageConfirm" title={st('futures_more_slippage_close')} />
      <PreferenceSwitch name="cancelTPSL" title={st('futures_more_cancel_exit')} />
      <PreferenceSwitch name="shareParamsFollowOrder" title={st('futures_more_share')} />
      <PreferenceSwitch name="showOrderAmount" title={st('futures_more_amount')} />
      {!isOneClick && <PreferenceSwitch name="showOrderCost" title={st('futures_more_cost')} />}
      <PreferenceSwitch name="createdOrderResetAmount" title={st('futures_more_reset')} />
      <ShareControlSetting name="futuresPercentageRateSetting" />
    </SheetFrame>
  );
};

/** Opens the panel with transfers, fees and confirmation settings. */
export const presentTradeMorePanel = (symbol: ExchangeSymbol) => {
  // Counts openings of the panel from any caller, so callers don't need to report the click
  // themselves.
  getTradeDependencyInstance().report('futures_more_click');
  // `close` is still uninitialised while the panel element is created, so it is wrapped in a
  // function that looks it up on dismissal, when `openSheet` has long returned.
  const close = openSheet(<TradeMorePanel symbol={symbol} onDismiss={() => close()} />);
};
