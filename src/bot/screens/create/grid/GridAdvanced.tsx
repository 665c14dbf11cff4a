import type { ComponentProps } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { FormRow } from '@/bot/screens/create/components/FormRow';
import { GridSlippageRow } from '@/bot/screens/create/components/GridSlippageRow';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { isStopSet } from '@/bot/screens/create/components/StopField';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { SwitchTabBar, SwitchTabItem } from '@/component/tabs/SwitchTabBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { isDollar } from '@/network/edition/dollarCoins';
import type { GridDraft, SpotGridSettings } from './gridDraft';
import { GridStops } from './GridStops';
import { keptCoinsText } from './gridSummary';

interface RowProps {
  gridType: string;
  setGridType: (type: 'geometric' | 'arithmetic') => void;
}

/** Selects geometric or arithmetic spacing of the levels. */
export const GridSettingGridTypeItem = ({ gridType, setGridType }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <FormRow
      label={st('grid_type_title')}
      tipTitle={st('advanced_setting_grid_title')}
      tipContent={st('advanced_setting_grid_content')}
      rightLabelNode={
        <SwitchTabBar
          leftTitle={st('grid_geometric_interval')}
          rightTitle={st('grid_arithmetic_interval')}
          value={gridType === 'geometric' ? SwitchTabItem.left : SwitchTabItem.right}
          onSelected={(side) => setGridType(side === SwitchTabItem.left ? 'geometric' : 'arithmetic')}
          style={style.types}
        />
      }
    />
  );
};

/** Optional settings that all forms of spot grids share. */
export type AdvancedDraft = Pick<
  GridDraft,
  | 'isCustom'
  | 'gridType'
  | 'invest'
  | 'useAllCoins'
  | 'openingLimit'
  | 'slippage'
  | 'trigger'
  | 'takeProfit'
  | 'stopLoss'
  | 'moving'
  | 'isRangeFixed'
>;

interface Props {
  draft: AdvancedDraft;
  change: (part: Partial<AdvancedDraft>) => void;
  symbol: ExchangeSymbol;
  /** Direction and range of the grid, whether suggested or custom, and the coin of its investment. */
  chosen: Pick<SpotGridSettings, 'trend' | 'bottom' | 'top' | 'earnCoin'>;
  /** See `GridStops`. */
  bot: ComponentProps<typeof GridStops>['bot'];
  /** Liquidation price of a grid with a loan. */
  liquidation?: LiquidationPrice;
  /** Offers to invest both coins. */
  hasBothCoins: boolean;
  /** Offers a delay for the stops: the price must stay beyond the level for some time. */
  hasDelay: boolean;
  /** Offers a slippage limit. */
  hasSlippage: boolean;
}

/** Optional settings: start conditions, stops and spacing of the levels. */
export const GridAdvanced = (props: Props) => {
  const { draft, change, symbol, chosen, bot, liquidation, hasBothCoins, hasDelay, hasSlippage } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { takeProfit, stopLoss, trigger, openingLimit, slippage, useAllCoins } = draft;
  const { baseDisplay, quoteDisplay } = symbol;
  // `earnCoin` is the coin that the user invests. The server calls it like this.
  const [investedCoin, otherCoin] =
    chosen.earnCoin === symbol.base ? [baseDisplay, quoteDisplay] : [quoteDisplay, baseDisplay];
  // Add new settings here, too: the section can't be collapsed while one of them is set.
  const hasAdvancedSettings =
    [trigger, openingLimit, slippage, draft.moving].some(Boolean) ||
    [takeProfit, stopLoss].some(isStopSet) ||
    useAllCoins;
  return (
    <AdvancedSettings isSet={hasAdvancedSettings}>
      {draft.isCustom && (
        <GridSettingGridTypeItem gridType={draft.gridType} setGridType={(gridType) => change({ gridType })} />
      )}
      <PriceInput
        symbol={symbol}
        label={st('trade_conditional')}
        value={trigger}
        onTextChanged={(text) => change({ trigger: text })}
      />
      {!useAllCoins && (
        <View style={style.explained}>
          <PercentField
            // Limits the price of the bot's first trade. With both coins, the request has no such limit.
            label={st('grid_create_opening_limit')}
            value={openingLimit}
            onTextChanged={(text) => change({ openingLimit: text })}
            maxValue={100}
          />
          <Text style={style.text}>{st('grid_create_opening_limit_text')}</Text>
        </View>
      )}
      {draft.isCustom && draft.moving && (
        <SwitchRow
          // `moving` is only set in copies of a grid whose range follows the price. `isRangeFixed` turns that off.
          title={st('futures_grid_moving')}
          value={!draft.isRangeFixed}
          onChange={(isOn) => change({ isRangeFixed: !isOn })}
        />
      )}
      <View>
        {hasSlippage && (
          <GridSlippageRow
            {...{ symbol, slippage }}
            trend={chosen.trend}
            onChange={(next) => change({ slippage: next })}
          />
        )}
        <GridStops
          symbol={symbol}
          grid={{ trend: chosen.trend, trigger, bottom: chosen.bottom, top: chosen.top, liquidation }}
          bot={bot}
          value={draft}
          onChange={change}
          hasDelay={hasDelay}
          closeModels={[
            {
              value: BotOrderCloseModel.TO_QUOTE,
              // Despite its name, this option pays out the coin of the investment, which can be the base coin.
              label: st('grid_create_close_quote', { coin: investedCoin }),
            },
            // Bots with another quote coin can also sell for dollars, as in the close sheet.
            ...(isDollar(symbol.quote)
              ? []
              : [
                  {
                    value: BotOrderCloseModel.TO_USDT,
                    label: st('grid_create_close_quote', { coin: 'USDT' }),
                  },
                ]),
            { value: BotOrderCloseModel.NOT_SELL, label: keptCoinsText(liquidation !== undefined) },
          ]}
        />
        {hasBothCoins && (
          <SwitchRow
            title={st('grid_create_both', { coin: otherCoin })}
            value={useAllCoins}
            // Clears the amount, as it changes its meaning: the whole investment in one coin, or the size of each order with both.
            onChange={(isOn) => change({ useAllCoins: isOn, invest: '', openingLimit: '' })}
          />
        )}
      </View>
    </AdvancedSettings>
  );
};

const styles = createStyles((t) => ({
  types: { width: 180 },
  explained: { gap: 8 },
  text: { ...font.label, color: t.secondary },
}));
