import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SharePicker } from '@/component/choice/SharePicker';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/PairInputs';
import { SetAppPreferences } from '@/trade_api/choices/appPreferences';
import type { usePositionTPSLParams } from '../../exit/useTPSLParams';
import { ExitInput } from './ExitInput';
import { OrderTypeDropMenu, PriceTypeDropMenu } from './TriggerMenus';

/** A limit order whose price is still to come: an empty one would trade at the market. */
const noPrice = '0';

/** On the margin, at one tap. */
const returns = { tp: [0.1, 0.25, 0.5, 1, 1.5], sl: [0.05, 0.1, 0.2, 0.5, 0.75] };

type Form = ReturnType<typeof usePositionTPSLParams>;

interface Props {
  params: Parameters<typeof ExitInput>[0]['params'] &
    Pick<Form, 'mode' | 'percent' | 'changePercent'> & {
      closeToPriceWarning?: boolean;
      /** What is wrong with the entry, or what closing there brings. */
      profitInfo: {
        error?: { message: string };
        data?: { profit: string; increase: boolean; percent: string };
      };
    };
  symbol: ExchangeSymbol;
  /** The coin of the margin, where prices are in another one. */
  coin?: string;
  /** It follows the price: its fields are among the further ones. */
  isTrailing?: boolean;
  /** Further choices. */
  children?: ReactNode;
}

type HowProps = Pick<
  Form,
  'mode' | 'priceType' | 'setPriceType' | 'triggerPrice' | 'triggerLimitPrice' | 'changeTriggerLimitPrice'
>;

/** Which price is watched, and what is sent once it is there. */
export const ExitHow = ({ params, symbol }: { params: HowProps; symbol: ExchangeSymbol }) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const { mode, priceType, setPriceType, triggerPrice, triggerLimitPrice, changeTriggerLimitPrice } = params;
  const isLimit = triggerLimitPrice !== '';
  return (
    <>
      <View style={style.how}>
        <PriceTypeDropMenu
          type={priceType}
          onChangeType={(type) => {
            setPriceType(type);
            SetAppPreferences(mode === 'tp' ? 'tpPriceType' : 'slPriceType', type);
          }}
        />
        <OrderTypeDropMenu
          type={isLimit ? 'limit' : 'market'}
          onChangeType={(type) => changeTriggerLimitPrice(type === 'limit' ? triggerPrice || noPrice : '')}
        />
      </View>
      {isLimit && (
        <PriceInput
          symbol={symbol}
          label={$st('exits_limit_price')}
          value={triggerLimitPrice === noPrice ? '' : triggerLimitPrice}
          onTextChanged={(price) => changeTriggerLimitPrice(price || noPrice)}
        />
      )}
    </>
  );
};

/** One side of the sheet: where to take the profit, or to stop the loss. */
export const ExitFields = ({ params, symbol, coin, isTrailing = false, children }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { mode, percent, changePercent, closeToPriceWarning } = params;
  const { error, data } = params.profitInfo;
  return (
    <View style={style.block}>
      <Text style={style.title}>{$st(mode === 'tp' ? 'futures_take_profit' : 'futures_stop_loss')}</Text>
      {!isTrailing && (
        <>
          <ExitInput
            params={params}
            symbol={symbol}
            coin={coin}
            label={$st('exits_trigger')}
            isWrong={error !== undefined}
          />
          <Text style={style.caption}>{$st('exits_returns')}</Text>
          <SharePicker
            label={$st('exits_returns')}
            kind="tradeButton"
            shares={returns[mode]}
            share={Number(percent) / 100}
            onChange={(part) => changePercent(String(Math.round(part * 100)))}
          />
        </>
      )}
      {children}
      {error && <Text style={style.error}>{error.message}</Text>}
      {data && (
        <Text style={[style.info, data.increase ? style.rise : style.fall]}>
          {$st('exits_est_pnl', {
            amount: $num(data.profit, { sign: 'always' }),
            coin: coin ?? symbol.quoteDisplay,
            percent: data.percent,
          })}
        </Text>
      )}
      {!error && closeToPriceWarning && <Text style={style.warning}>{$st('exits_close_to_price')}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  block: { gap: 8 },
  how: { flexDirection: 'row', justifyContent: 'space-between' },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  caption: { fontSize: 12, lineHeight: 16, color: t.secondary },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
  info: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  rise: { color: t.increase },
  fall: { color: t.decrease },
  warning: { fontSize: 12, lineHeight: 16, color: t.colorWarning },
}));
