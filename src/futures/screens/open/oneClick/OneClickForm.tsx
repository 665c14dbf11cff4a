import Settings from 'lucide-react-native/icons/settings-2';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { canPayFor } from '@/futures/open/investmentSource';
import { ChaseRow } from '@/futures/screens/bestPrice/ChaseRow';
import { PriceInputSection } from '@/futures/screens/bestPrice/PriceInputSection';
import { DismissibleGuide } from '@/futures/screens/components/DismissibleGuide';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { MarginModeMenu } from '@/futures/screens/open/MarginModeMenu';
import { OrderTypeMenu } from '@/futures/screens/open/OrderTypeMenu';
import { isWaitingMode } from '@/futures/terms/oneClick';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { PostOnlyCheckBox } from '@/order/views/PostOnlyCheckBox';
import { openButtonSettings } from './buttonSettings';
import { BuySellBar } from './BuySellBar';
import { CMPriceTip } from './CMPriceTip';
import { LeverageMenu } from './LeverageMenu';
import { MoneyFields } from './MoneyFields';
import { offerOwnFunds } from './offerOwnFunds';
import { OpeningFooter } from './OpeningFooter';
import { modesBySource, modesInPropTrading, orderModes } from './orderModes';
import { SourceMenu } from './SourceMenu';
import { getTradeButtonMainSetting } from './tradeButtons';
import { TriggerPriceField } from './TriggerPriceField';
import { UnusableSource } from './UnusableSource';
import { useOneClickForm } from './useOneClickForm';

interface FormProps {
  symbol: ExchangeSymbol;
  form: ReturnType<typeof useOneClickForm>;
}

/** Selects the order type, and the source of the investment: the user's own funds, a bonus, or funds of the exchange. */
const OpeningMenus = ({ symbol, form }: FormProps) => {
  const { source, offered, isSourceKnown, entry, modes, bboState } = form;
  const style = useStyle(styles);
  const { accent } = useTheme();
  const st = useStr();
  const isPaidByUser = isSourceKnown && source.type === 'own';
  // For the user's own funds, the menu is an icon beside the order type. For others, and while the selected source is loading
  // (`isSourceKnown` is false), it is wider, and has a line of its own.
  const sourceMenu = (offered.length > 1 || !isSourceKnown) && (
    <SourceMenu symbol={symbol} source={isSourceKnown ? source : undefined} offered={offered} />
  );
  return (
    <>
      <View style={style.bar}>
        <View style={style.type}>
          <OrderTypeMenu
            value={entry.mode}
            // A bonus can only pay for market orders. The menu still offers all types: if the user selects another one,
            // `confirmType` asks whether to pay with own funds instead.
            types={source.type === 'bonus' ? modesBySource.own : modes}
            texts={source.type === 'propTrading' ? modesInPropTrading(source.kind) : orderModes}
            // Limit orders are marked as new, as they can get their price from the order book.
            improvedType={bboState.isOffered ? 'Limit' : undefined}
            confirmType={(mode) => offerOwnFunds(source, mode)}
            onSelect={form.chooseMode}
          />
        </View>
        {isPaidByUser && sourceMenu}
        <TouchableOpacity
          aria-label={st('one_click_buttons')}
          hitSlop={4}
          onPress={openButtonSettings}
          style={style.settings}
        >
          <Settings size={16} color={accent} />
        </TouchableOpacity>
      </View>
      {!isPaidByUser && sourceMenu}
      <DismissibleGuide
        // The guide only appears if it is due when it is mounted, as it would otherwise move the form under the user's finger.
        // Another order type moves the form anyway, so the guide is mounted again then.
        key={entry.mode}
        name="bonusPaymentExplained"
        text={st('bonus_pay_guide')}
        // Suggests an available bonus. It can't pay for orders that wait for a price.
        isDue={
          !isWaitingMode(entry.mode) &&
          source.type === 'own' &&
          offered.some((item) => item.type === 'bonus' && canPayFor(item, symbol))
        }
      />
    </>
  );
};

/**
 * The price of an order that waits for it. The price of a limit order can also follow the order book ("BBO", best bid and offer):
 * `bboState.isOn`.
 */
const OpeningPrice = ({ symbol, form }: FormProps) => {
  const { displayedPair, entry, change, bboState } = form;
  const { side, mode, price } = entry;
  const st = useStr();
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const setPrice = (text: string) => change({ price: text, isPriceChosen: true });
  return (
    <>
      {mode === 'Trigger' && (
        <TriggerPriceField
          symbol={symbol}
          displayedPair={displayedPair}
          value={price}
          onTextChanged={setPrice}
        />
      )}
      {mode === 'Limit' && (
        <PriceInputSection
          symbol={symbol}
          side={side}
          bboState={bboState}
          label={st('word_price')}
          value={price}
          onTextChanged={setPrice}
          precision={displayedPair.precision}
          suffix={displayedPair.quoteDisplay}
          // Takes prices that are tapped in the order book, unless another field has the focus.
          takesTappedPrices="unlessTyping"
        />
      )}
      {/* Coin-margined pairs are displayed inverted, so their `displayedPair` differs. Prices are entered as displayed. */}
      {isWaitingMode(mode) && displayedPair !== symbol && (
        <CMPriceTip tip={st('one_click_turned_price')} desc={st('one_click_turned_price_differs')} />
      )}
      {mode === 'Limit' && !bboState.isOn && (
        <PostOnlyCheckBox checked={entry.isPostOnly} onChange={(isPostOnly) => change({ isPostOnly })} />
      )}
      {mode === 'Limit' && bboState.isOn && (
        <ChaseRow
          symbol={symbol}
          displayedPair={displayedPair}
          sides={hasBothButtons ? ['BUY', 'SELL'] : [side]}
          tier={bboState.tier}
          chase={entry.chase}
          onChange={(chase) => change({ chase })}
        />
      )}
    </>
  );
};

/** Form to open a one-click futures position: an amount and a side are enough. Must be remounted for another pair. */
export const OneClickForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const form = useOneClickForm(symbol);
  const { displayedPair, entry, change, investInfo, available, leverageProps } = form;
  const hasAccount = useHasFuturesAccount();
  const hasBothButtons = useAppPreferences('showFuturesMultiOrderButton');
  const titles = getTradeButtonMainSetting({ str: st, value: useAppPreferences('SFTradeButtonText') });
  if (form.isSourceUnusable)
    return (
      <View style={style.form}>
        <View style={style.bar}>
          <MarginModeMenu symbol={symbol} />
        </View>
        <UnusableSource excludedSource={form.excludedSource} needsIdentity={form.needsIdentity} />
      </View>
    );
  return (
    <View style={style.form}>
      <View style={style.bar}>
        {/* Without a futures account, there is no margin mode to choose. */}
        {hasAccount && <MarginModeMenu symbol={symbol} />}
        <LeverageMenu symbol={symbol} {...leverageProps} />
      </View>
      {!hasBothButtons && <BuySellBar titles={titles} value={entry.side} onChange={form.chooseSide} />}
      <OpeningMenus symbol={symbol} form={form} />
      <OpeningPrice symbol={symbol} form={form} />
      <MoneyFields
        symbol={symbol}
        source={form.source}
        investInfo={investInfo}
        share={entry.share}
        available={available}
        investMax={form.investMax}
        error={form.problem}
        // `share`: selected fraction of the maximum investment, 0 for a typed amount.
        onChange={(next, share) => {
          form.setInvestInfo(next);
          change({ share });
        }}
      />
      <OpeningFooter
        symbol={symbol}
        displayedPair={displayedPair}
        entry={entry}
        bboState={form.bboState}
        change={change}
        leverage={leverageProps.leverage}
        investInfo={investInfo}
        exits={form.exits}
        // Clears the amount and the exits after a position was sent.
        clearSent={form.clearSent}
        source={form.source}
        available={available}
        investMax={form.investMax}
        titles={titles}
        isReady={form.isReady}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  bar: { flexDirection: 'row', gap: 6 },
  type: { flex: 1, minWidth: 0 },
  settings: {
    width: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
}));
