import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CheckBox } from '@/component/choice/CheckBox';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { ChoiceRow } from '@/futures/screens/components/ChoiceRow';
import { OrderFigureRows } from '@/futures/screens/components/OrderFigureRows';
import { type BBOTier, getBBOPrice } from '@/futures/terms/bboTiers';
import { type Chase, chaseLimitOf } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { CustomOrderSide } from '@/order/terms';
import { useLiveBook } from './useBBOState';

interface Props {
  /** The traded pair. */
  symbol: ExchangeSymbol;
  /** The pair as displayed: its decimals and quote coin apply to prices. */
  displayedPair: ExchangeSymbol;
  /** Order sides that the form's buttons offer. */
  sides: readonly CustomOrderSide[];
  /** Level of the order book that determines the price. */
  tier: BBOTier;
  /** Whether, and how far, the order follows price changes of its level. An empty `distance` means without a limit. */
  chase: Chase;
  onChange: (chase: Chase) => void;
}

const limitNames = { BUY: 'one_click_chase_buy', SELL: 'one_click_chase_sell' } as const;

/** Returns a name and a text for each side: the price up to which its orders follow the book. */
const useChaseLimits = ({ symbol, displayedPair, sides, tier, chase }: Omit<Props, 'onChange'>) => {
  const st = useStr();
  const num = useNum();
  const book = useLiveBook(symbol);
  return sides.map((side) => {
    const price = book && getBBOPrice(side, tier, book)?.toFixed(displayedPair.precision);
    const limitPrice = price && chaseLimitOf(chase, side, price, displayedPair.precision);
    const limitText = () => {
      if (chase.distance === '') return st('one_click_any_price');
      return limitPrice ? num(limitPrice, { precision: displayedPair.precision }) : '--';
    };
    return [st(limitNames[side]), limitText()] as const;
  });
};

const ChaseSheet = ({ chase, onChange, onClose, ...order }: Props & { onClose: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [draft, setDraft] = useState(chase);
  const isPercent = draft.unit === 'percent';
  return (
    <SheetFrame
      title={st('one_click_chase')}
      onClose={onClose}
      actions={[
        {
          text: st('trade_enter'),
          onPress: () => {
            onChange(draft);
            onClose();
          },
        },
      ]}
    >
      <View style={style.fields}>
        <SliderBar
          items={[
            { title: order.displayedPair.quoteDisplay, value: 0 },
            { title: '%', value: 1 },
          ]}
          value={isPercent ? 1 : 0}
          // The distance has another meaning in the new unit, so it is cleared.
          onSelected={(unit) => setDraft({ ...draft, unit: unit === 1 ? 'percent' : 'quote', distance: '' })}
        />
        <TradeInputV2
          label={st('one_click_chase_distance')}
          value={draft.distance}
          onTextChanged={(distance) => setDraft({ ...draft, distance })}
          precision={isPercent ? 2 : order.displayedPair.precision}
          maxValue={isPercent ? 100 : undefined}
          suffix={isPercent ? '%' : order.displayedPair.quoteDisplay}
        />
        <OrderFigureRows figures={useChaseLimits({ ...order, chase: draft })} />
      </View>
    </SheetFrame>
  );
};

const openChaseSheet = (props: Props) => {
  const close = openSheet(<ChaseSheet {...props} onClose={() => close()} />);
};

const ChaseLimits = (props: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { chase, displayedPair, sides } = props;
  const limits = useChaseLimits(props);
  const openSettings = () => openChaseSheet(props);
  // A single row is enough for one limit, or for orders that may follow the book to any price.
  if (limits.length < 2 || chase.distance === '')
    return (
      <ChoiceRow name={st('one_click_chase_end')} value={limits[0]?.[1] ?? '--'} onPress={openSettings} />
    );
  const unit = chase.unit === 'percent' ? '%' : ` ${displayedPair.quoteDisplay}`;
  return (
    <>
      <ChoiceRow
        name={st('one_click_chase_distance')}
        value={`± ${num(chase.distance)}${unit}`}
        onPress={openSettings}
      />
      <View style={style.limits}>
        {limits.map(([name, limitText], index) => (
          <View key={name} style={style.limit}>
            <Text style={style.name}>{name}</Text>
            <ShrinkingText style={[style.price, sides[index] === 'BUY' ? style.buy : style.sell]}>
              {limitText}
            </ShrinkingText>
          </View>
        ))}
      </View>
    </>
  );
};

/** Lets an open order follow its order book level, up to a maximum distance. */
export const ChaseRow = (props: Props) => {
  const st = useStr();
  const { chase, onChange } = props;
  return (
    <>
      <CheckBox
        label={st('one_click_chase')}
        checked={chase.isOn}
        onPress={(isOn) => onChange({ ...chase, isOn })}
      />
      {chase.isOn && <ChaseLimits {...props} />}
    </>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 12 },
  limits: { flexDirection: 'row', gap: 8, paddingHorizontal: 8 },
  limit: { flex: 1, justifyContent: 'space-between' },
  name: { ...font.tag, color: t.secondary },
  price: { ...font.label, fontVariant: ['tabular-nums'] },
  buy: { color: t.increase },
  sell: { color: t.decrease },
}));
