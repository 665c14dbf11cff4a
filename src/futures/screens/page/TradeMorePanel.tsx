/*
 * Opens a sheet with the actions, fee rates and preferences for one futures pair. The exported
 * function reports the click, opens the sheet and gives the panel a callback that closes it, which
 * the links call before they navigate. Transfers and the position mode depend on `useMayTrade`,
 * and other rows on the pair or on the help articles. The panel holds no state of its own: the
 * position mode comes from a shared hook, and each switch gets just the name of its preference.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { useBusy } from '@/component/change/busy';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { ratioText } from '@/network/number/ratioText';
import { tellOrder } from '@/trade_api/submit/tellOrder';
import { PanelEntry } from '@/trade_api/views/PanelEntry';
import { PreferenceSwitch } from '@/trade_api/views/PreferenceSwitch';
import { ShareControlSetting } from '@/trade_api/views/ShareControlSetting';
import { isVirtualSymbol } from '../../account/customAsset';
import { setPositionMode, usePositionMode } from '../../account/positionMode';
import { useFeeRate } from '../../pair/feeRates';
import { useFuturesFAQConfig } from '../help/futuresArticles';
import { useMayTrade } from '../pieces/useMayTrade';

interface Props {
  symbol: ExchangeSymbol;
  /**
   * Closes the sheet around the panel. It has to be passed in, because the function that closes
   * the sheet is returned to the caller of `openSheet`.
   */
  onDismiss: () => void;
}

/**
 * Shared by the maker and taker rates, so that both are formatted alike in the fees row.
 */
const percent = (rate: string | number) => ratioText(rate, 4);

/** One position a pair, or one for each direction. */
const PositionModeChoice = () => {
  const st = useStr();
  const style = useStyle(styles);
  const mode = usePositionMode();
  // While this key is busy, `disabledItems` is [0, 1], which covers both tabs, so no other mode
  // can be picked until the work ends.
  const isChanging = useBusy('futures/account');
  // Nothing is rendered without a mode. The slider below selects tab 1 for whatever isn't
  // 'BUYSELL', so a missing mode would otherwise appear as hedge mode.
  if (!mode) return null;
  return (
    <View style={style.choice}>
      <Text style={style.title}>{st('futures_more_positions')}</Text>
      <SliderBar
        items={[
          { title: st('futures_more_one_way'), value: 0 },
          { title: st('futures_more_hedge'), value: 1 },
        ]}
        value={mode === 'BUYSELL' ? 0 : 1}
        disabledItems={isChanging ? [0, 1] : []}
        onSelected={(tab) =>
          void setPositionMode(tab === 0 ? 'BUYSELL' : 'OPENCLOSE', tellOrder(st('change_success_tip')))
        }
      />
      <Text style={style.tip}>{st('futures_more_positions_tip')}</Text>
    </View>
  );
};

const TradeMorePanel = ({ symbol, onDismiss }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // The result is destructured at once and the fees row has no placeholder, so the hook has to
  // return an object at every render.
  const { maker, taker } = useFeeRate(symbol.symbol);
  // Decides on the transfer entry and the position mode together. The fees and the switches are
  // shown regardless of it.
  const mayTrade = useMayTrade();
  // An empty list hides the tutorial entry.
  const hasTutorial = useFuturesFAQConfig().length > 0;
  return (
    <SheetFrame title={st('futures_more')} onClose={onDismiss}>
      {mayTrade && (
        <>
          <PanelEntry
            title={st('word_transfer')}
            onPress={() => {
              // The sheet is closed before the next page opens, an order that all links of this
              // panel keep.
              onDismiss();
              navigate('FutureAccountCoinTransfer', { coin: symbol.quote, isOnTheWay: true });
            }}
          />
          <PositionModeChoice />
        </>
      )}
      <View style={style.row}>
        <Text style={style.title}>{st('futures_more_fees')}</Text>
        <Text style={style.value}>{`${percent(maker)} / ${percent(taker)}`}</Text>
      </View>
      {hasTutorial && (
        <PanelEntry
          title={st('futures_tutorial')}
          onPress={() => {
            onDismiss();
            navigate('FuturesFAQPage');
          }}
        />
      )}
      {!isVirtualSymbol(symbol.symbol) && (
        <PanelEntry
          title={st('futures_more_bot')}
          onPress={() => {
            // Virtual pairs don't get this entry, so from here the bot page is opened with real
            // pairs only. It receives the whole symbol object, not just the name.
            onDismiss();
            navigate('CreateBotDetails', { botType: ExchangeOrderType.gridV4Futures, initSymbol: symbol });
          }}
        />
      )}
      <PanelEntry
        title={st('futures_more_join')}
        onPress={() => {
          // This link has no condition, so it also appears for demo pairs and for users who may
          // not trade.
          onDismiss();
          navigate('PostsPage');
        }}
      />
      {USStocksTokenUtils.isUSStocksTokenFuture(symbol) && (
        <View style={style.choice}>
          <Text style={style.title}>{st('futures_more_stocks')}</Text>
          <Text style={style.tip}>{st('futures_more_stocks_about')}</Text>
        </View>
      )}
      <PreferenceSwitch name="tradeOrder" title={st('futures_more_confirm')} />
      <PreferenceSwitch name="showChaseOrderConfirm" title={st('futures_more_confirm_chase')} />
      <PreferenceSwitch name="settingLeverage" title={st('futures_more_leverage')} />
      <PreferenceSwitch name="enableFuturesSlippageConfirm" title={st('futures_more_slippage')} />
      <PreferenceSwitch name="enableFuturesCloseSlippageConfirm" title={st('futures_more_slippage_close')} />
      <PreferenceSwitch name="cancelTPSL" title={st('futures_more_cancel_exit')} />
      <PreferenceSwitch name="shareParamsFollowOrder" title={st('futures_more_share')} />
      <PreferenceSwitch name="showOrderAmount" title={st('futures_more_amount')} />
      <PreferenceSwitch name="showOrderCost" title={st('futures_more_cost')} />
      <PreferenceSwitch name="createdOrderResetAmount" title={st('futures_more_reset')} />
      <ShareControlSetting name="futuresPercentageRateSetting" />
    </SheetFrame>
  );
};

/** All that is needed now and then: transfers, fees, and what is asked before an order. */
export const presentTradeMorePanel = (symbol: ExchangeSymbol) => {
  // Reported before the sheet opens, once for each call, whatever the user then does in the panel.
  getTradeDependencyInstance().report('futures_more_click');
  // The arrow function reads `close` when the panel is dismissed. Passing `close` itself would
  // fail, because the element is created as an argument of the very call whose result initialises
  // the constant.
  const close = openSheet(<TradeMorePanel symbol={symbol} onDismiss={() => close()} />, ['80%']);
};

/**
 * The components above read this constant when they render, after the whole module has run, so it
 * can stand below them.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
  },
  choice: { paddingVertical: 8, gap: 8 },
  title: { flexShrink: 1, ...font.large, color: t.accent },
  tip: { ...font.label, color: t.secondary },
  value: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
