/*
 * Holds what the user enters for a futures order and draws the fields for it, while OrderFoot
 * below them works out the size and sends. A single OrderEntry in state carries all fields: inputs
 * alter it through `change`, whereas order templates and prices suggested from the book set it
 * directly. On each render, preferences fill the settings that the entry leaves undefined, and the
 * completed copy goes to OrderFoot. Which fields appear depends on the kind of order, the position
 * mode and whether the order closes a position.
 */
import { useId, useState } from 'react';
import { Text, View } from 'react-native';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { explainedBy } from '@/component/form/explainedBy';
import { TipButton } from '@/component/form/TipButton';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { SliderBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput } from '@/market/views/pair/PairInputs';
import { SetAppPreferences, useAppPreferences, useFuturesOrderType } from '@/order/choices/appPreferences';
import { costDecimals } from '@/order/submit/TradeValidator';
import { useLastPositionMode } from '@/futures/account/positionMode';
import { useFuturesDefaultCreateOrderData } from '@/futures/pair/orderTemplate';
import { useTradeBasePriceType } from '@/futures/pair/useTradeBasePriceType';
import { ChaseRow } from '@/futures/screens/bestPrice/ChaseRow';
import { PriceInputSection } from '@/futures/screens/bestPrice/PriceInputSection';
import { useBBOState } from '@/futures/screens/bestPrice/useBBOState';
import {
  emptyEntry,
  entryFrom,
  type OrderEntry,
  type OrderKind,
  orderKinds,
  type PriceField,
  priceFieldsOf,
  sideTextsOf,
  stepNames,
  watchedNames,
} from './orderEntry';
import { openTriggerUrl } from './openTriggerUrl';
import { OrderFoot } from './OrderFoot';
import { OrderTypeMenu } from '@/futures/screens/open/OrderTypeMenu';
import { useBookPrices } from '@/futures/screens/bestPrice/useBookPrices';
import { TriggerPriceInput } from '@/futures/screens/open/TriggerPriceInput';
import { useMayTrade } from '@/futures/screens/pieces/useMayTrade';

/**
 * The kinds that this form can handle. A stored type outside this list is not taken over by
 * kindOf.
 */
const kinds: readonly OrderKind[] = ['market', 'limit', 'trigger', 'grid'];

/** How the form begins after the last order of any futures form: the one for one-click orders writes its types with capitals. */
const kindOf = (stored?: string): OrderKind =>
  kinds.find((kind) => kind === stored?.toLowerCase()) ?? 'market';

/**
 * Because of `satisfies`, a new PriceField without a text here fails to compile.
 */
const priceNames = {
  price: 'word_price',
  triggerPrice: 'word_trigger_price',
  low: 'grid_order_low',
  high: 'grid_order_high',
} as const satisfies Record<PriceField, string>;

/** An amount means something else on the other side, and its price is another one. */
const withoutAmount = { amount: '', share: 0 };
/**
 * chosenPrices is emptied along with the prices: a field named there refuses suggestions, so it
 * would stay blank after being cleared. The array is shared by all resets and must not be mutated;
 * updates build a new one.
 */
const withoutPrices = { price: '', triggerPrice: '', low: '', high: '', chosenPrices: [] };

/** The order form of a futures pair. Another pair needs a form of its own. */
export const OrderForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const locale = useLocale();
  // A stored "Trigger" starts the form as `trigger`. "OneClick", or nothing stored, starts it as
  // `market`, since neither matches a kind.
  const stored = useFuturesOrderType();
  const { basePriceType, changePriceType } = useTradeBasePriceType();
  const hasUsualExits = useAppPreferences('tpslSwitch');
  // The stored type counts on the first render only, so a later change of the preference doesn't
  // switch a form in use. Nothing here resets the entry when `symbol` changes either, which is why
  // another pair needs a new instance.
  const [typed, setEntry] = useState(() => emptyEntry(kindOf(stored)));
  // isSent comes before the part, so an ordinary edit marks the entry as not sent, while a caller
  // can still set isSent itself. Merging into `last` keeps several changes made before the next
  // render from overwriting each other.
  const change = (part: Partial<OrderEntry>) => setEntry((last) => ({ ...last, isSent: false, ...part }));
  const given = useFuturesDefaultCreateOrderData();
  const [taken, setTaken] = useState<typeof given>(null);
  // State is set during rendering, so React renders again with the template before it goes on to
  // the children. Remembering the template in `taken` applies it once and ends the repetition;
  // this relies on `given` keeping its identity between renders. A null is remembered too but
  // leaves the entry alone, and after it the same template can be applied again.
  if (given !== taken) {
    setTaken(given);
    if (given) setEntry((last) => entryFrom(given, last));
  }
  const [complaint, setComplaint] = useState<string>();
  const errorId = useId();
  const mayTrade = useMayTrade();
  // In this mode, tabs choose between opening and closing. In the other, the reduce-only box sets
  // the same isClosing flag, so the code below needs to look at one field only.
  const isHedge = useLastPositionMode(mayTrade) === 'OPENCLOSE';
  const bboState = useBBOState(symbol.symbol);
  const { kind, side, isClosing, isThenLimit, investSide, chosenPrices } = typed;
  // Suggestions go to the first price field of a limit or trigger order. Market and grid orders
  // pass undefined, so no field is named for them.
  useBookPrices({
    symbol,
    side,
    field: kind === 'limit' || kind === 'trigger' ? orderKinds[kind].prices[0] : undefined,
    // The check runs inside the updater, against the latest entry, so a price typed just before
    // the suggestion arrives isn't overwritten. `change` isn't used because it would reset isSent,
    // although the user edited nothing.
    onSuggest: (field, price) =>
      setEntry((last) => (last.chosenPrices.includes(field) ? last : { ...last, [field]: price })),
  });

  // These defaults replace undefined only. A hasExits of false in the entry therefore wins over a
  // preference of true.
  const { triggerPriceType = basePriceType, hasExits = hasUsualExits } = typed;
  const entry = { ...typed, triggerPriceType, hasExits };
  const { price, triggerPrice, low, high } = typed;
  const sides = sideTextsOf(isHedge, isClosing);
  const titles = { BUY: st(sides.BUY), SELL: st(sides.SELL) };
  const units = [
    { value: 'quote', label: symbol.quoteDisplay },
    { value: 'base', label: symbol.baseDisplay },
    { value: 'cost', label: `${st('futures_amount_cost')} (${symbol.quoteDisplay})` },
  ] as const;
  const watched = (['LASTPRICE', 'MARKPRICE'] as const).map((value) => ({
    value,
    label: st(watchedNames[value]),
  }));

  // Switching between opening and closing clears the amount but keeps the prices, whereas
  // switching the side clears both. A new unit clears the amount as well: 100 in the quote coin
  // must not turn into 100 coins of the base.
  return (
    <View style={style.form}>
      {isHedge && (
        <SliderBar
          items={[
            { title: st('futures_form_open'), value: 0 },
            { title: st('futures_form_close'), value: 1 },
          ]}
          value={isClosing ? 1 : 0}
          onSelected={(tab) => change({ isClosing: tab === 1, ...withoutAmount })}
        />
      )}
      <SliderBar
        items={[
          { title: titles.BUY, value: 0 },
          { title: titles.SELL, value: 1 },
        ]}
        value={side === 'BUY' ? 0 : 1}
        onSelected={(tab) => change({ side: tab === 0 ? 'BUY' : 'SELL', ...withoutAmount, ...withoutPrices })}
      />
      <OrderTypeMenu
        value={kind}
        offered={kinds}
        texts={orderKinds}
        onSelect={(next) =>
          // A split order has the amount of each of its parts.
          change({
            kind: next,
            ...(kind === 'grid' || next === 'grid' ? withoutAmount : { share: 0 }),
            // What is to hold once a trigger is reached is no price of now, and the other way round.
            ...((kind === 'trigger' || next === 'trigger') && {
              price: '',
              chosenPrices: chosenPrices.filter((field) => field !== 'price'),
            }),
          })
        }
      />
      {priceFieldsOf({ kind, isThenLimit }).map((field, place) => {
        // `place` is the position among the fields shown for this kind, so the first of them is
        // told apart from the rest for the book.
        const input = {
          symbol,
          label: st(priceNames[field]),
          value: { price, triggerPrice, low, high }[field],
          // Typing marks the field as chosen, and emptying it by hand does too, so suggestions
          // leave it alone from then on. Every keystroke adds the name again, so removing it means
          // filtering out all its occurrences, as the order type menu does.
          onTextChanged: (text: string) => change({ [field]: text, chosenPrices: [...chosenPrices, field] }),
          besideBook: place === 0 ? 'first' : 'other',
        } as const;
        // The price of a limit order can come from the book, so its input gets the side and
        // bboState. Grid bounds and the price after a trigger use the plain input, and the trigger
        // price has one that shows its distance from the market.
        if (kind === 'limit')
          return <PriceInputSection key={field} {...input} side={side} bboState={bboState} />;
        if (field !== 'triggerPrice') return <PriceInput key={field} {...input} />;
        return (
          <TriggerPriceInput
            key={field}
            {...input}
            suffix={
              <SimpleDropDownSelector
                label={st('exits_watched')}
                value={triggerPriceType}
                options={watched}
                onSelect={(type) => {
                  // The choice goes to the hook that supplies basePriceType, and the entry's own
                  // value is then dropped so that this default shows through. A value left in the
                  // entry, for example from a template, would keep hiding the new choice.
                  changePriceType(type);
                  change({ triggerPriceType: undefined });
                }}
              />
            }
          />
        );
      })}
      {kind === 'limit' && bboState.isOn && (
        <ChaseRow
          symbol={symbol}
          shown={symbol}
          sides={[side]}
          tier={bboState.tier}
          chase={entry.chase}
          onChange={(chase) => change({ chase })}
        />
      )}
      {kind === 'grid' && (
        <>
          <TradeInputV2
            label={st('gird_row_count')}
            value={entry.count}
            onTextChanged={(count) => change({ count })}
            precision={0}
            maxValue={50}
          />
          <SimpleDropDownSelector
            label={st('close_split_steps')}
            value={entry.steps}
            options={(['arithmetic', 'geometric'] as const).map((value) => ({
              value,
              label: st(stepNames[value]),
            }))}
            onSelect={(steps) => change({ steps })}
            style={style.menu}
          />
        </>
      )}
      <TradeInputV2
        label={st(kind === 'grid' ? 'futures_grid_each' : 'futures_amount')}
        value={entry.amount}
        onTextChanged={(amount) => change({ amount, share: 0 })}
        precision={investSide === 'base' ? symbol.amount : costDecimals(symbol)}
        counts={units.find(({ value }) => value === investSide)?.label}
        isWrong={complaint !== undefined}
        {...explainedBy(errorId, complaint)}
        suffix={
          <SimpleDropDownSelector
            label={st('futures_amount_unit')}
            value={investSide}
            options={units}
            onSelect={(unit) => change({ investSide: unit, ...withoutAmount })}
          />
        }
      />
      <View style={style.boxes}>
        {kind === 'trigger' && (
          <>
            <TouchableOpacity role="link" hitSlop={8} onPress={() => openTriggerUrl(locale)}>
              <Text style={style.link}>{st('trigger_help')}</Text>
            </TouchableOpacity>
            <CheckBox
              label={st('futures_after_trigger')}
              checked={isThenLimit}
              onPress={(isOn) => change({ isThenLimit: isOn })}
            />
          </>
        )}
        {kind === 'limit' && (
          <View style={style.condition}>
            <CheckBox
              label={st('trade_post_only')}
              checked={entry.isPostOnly}
              onPress={(isPostOnly) => change({ isPostOnly })}
            />
            <TipButton about={st('trade_post_only')} tip={st('order_post_only_about')} />
          </View>
        )}
        {!isHedge && (
          <View style={style.condition}>
            <CheckBox
              label={st('trade_reduce_only')}
              checked={isClosing}
              onPress={(next) => change({ isClosing: next, ...withoutAmount })}
            />
            <TipButton about={st('trade_reduce_only')} tip={st('trade_reduce_only_about')} />
          </View>
        )}
        {!isClosing && (
          <CheckBox
            label={st('futures_with_exits')}
            checked={hasExits}
            onPress={(isOn) => {
              // Works like the choice of the watched price: the preference is stored, and an
              // undefined hasExits lets it take effect. The next form therefore starts with the
              // same setting.
              SetAppPreferences('tpslSwitch', isOn);
              change({ hasExits: undefined });
            }}
          />
        )}
      </View>
      <OrderFoot
        symbol={symbol}
        entry={entry}
        bboState={bboState}
        title={titles[side]}
        change={change}
        errorId={errorId}
        onComplaint={setComplaint}
      />
    </View>
  );
};

/**
 * `condition` has a fixed height, so a row with a tip button keeps that height whatever the button
 * measures.
 */
const styles = createStyles((t) => ({
  form: { gap: 8 },
  menu: { borderRadius: corner.control, backgroundColor: t.fill },
  boxes: { gap: 8 },
  link: { ...font.label, color: t.secondary, textDecorationLine: 'underline' },
  condition: { height: 20, flexDirection: 'row', alignItems: 'center' },
}));
