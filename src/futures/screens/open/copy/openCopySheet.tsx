import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useAppActive } from '@/base/activity/useAppActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { isolatedName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { AlertOb } from '@/component/alert/AlertOb';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { LoadingView } from '@/component/loading/LoadingView';
import { ParamsList } from '@/component/row/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { noExits } from '@/futures/exits/exit';
import type { InvestInfo } from '@/futures/exits/SimpleFuturesTPSLUtils';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useOneClickBalance } from '@/futures/oneClick/useOneClickBalance';
import { keyOfSource } from '@/futures/open/investmentSource';
import { openingLockKey } from '@/futures/open/oneClick/openOneClick';
import { useExitText } from '@/futures/screens/exits/useExitText';
import { useOneClickPair } from '@/futures/screens/oneClick/useOneClickPair';
import { LeverageMenu } from '@/futures/screens/open/oneClick/LeverageMenu';
import { MoneyFields } from '@/futures/screens/open/oneClick/MoneyFields';
import { emptyEntry } from '@/futures/screens/open/oneClick/openingEntry';
import { useSourceText } from '@/futures/screens/open/oneClick/SourceMenu';
import { useExitProblem } from '@/futures/screens/open/oneClick/useExitProblem';
import { useOpening } from '@/futures/screens/open/oneClick/useOpening';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { priceFormat } from '@/market/pair/priceFormat';
import { useRowTicker } from '@/market/ticker/useDisplayedTicker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Bonus, sharedExitsOf } from './copyRules';
import { useCopyTerms } from './useCopyTerms';

/** The user who shared a position, with their share of the profit. */
export interface Leader {
  /** Id of the shared position. */
  id: string;
  /** Fraction of the profit that a copy pays to the leader. */
  share: number;
  /** Emits `true`, or an error if `share` is no longer valid. */
  isLeaderShareUnchanged: () => Observable<boolean>;
  name: string;
  avatar?: string;
}

interface Props {
  /** The shared position. */
  order: OneClickOrder;
  /** The bonus that the user selected before opening the copy form. */
  bonus?: Bonus;
  /** The owner of the position; undefined if that is the user. */
  leader?: Leader;
  onClose: () => void;
}

const CopyForm = ({ order, bonus: selectedBonus, leader, onClose }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { pair: symbol, displayedPair, coin } = useOneClickPair(order);
  const { quote, sideForUI: side, symbolMode } = order;
  const { source, offered, selectSource, leverage, maxLeverage, selectLeverage, investMax } = useCopyTerms({
    symbol,
    order,
    selectedBonus,
  });
  /** `shareOfMax` is the selected fraction of the maximum investment; 0 if the amount was typed. */
  const [entered, setEntered] = useState<{ investInfo: InvestInfo; shareOfMax: number }>({
    investInfo: { invest: '' },
    shareOfMax: 0,
  });
  const investInfo = source.type === 'bonus' ? { invest: source.amount } : entered.investInfo;
  const balance = useOneClickBalance(quote);
  const getAvailable = () => {
    if (source.type === 'bonus') return source.amount;
    return balance === undefined ? undefined : new SafeDecimal(balance).toFixed();
  };
  const available = getAvailable();
  // A sheet isn't part of a page, so this depends on the app being active.
  const latestPrice = useRowTicker(symbol, useAppActive())?.latest;
  const sharedExits = sharedExitsOf(order);
  const [tp, sl] = sharedExits;
  const exitProblem = useExitProblem({ symbol, investInfo, leverage }, sharedExits);
  const problem = exitProblem(side);
  const exitText = useExitText(displayedPair, coin);
  const sourceText = useSourceText();
  const isBusy = useBusy(openingLockKey(symbol.symbol));
  const openingParams = {
    symbol,
    displayedPair,
    entry: { ...emptyEntry('Market'), side },
    investInfo,
    leverage,
    source,
    available: available ?? '0',
    // Copies are plain market orders, without a slippage limit.
    slippageOf: () => '0',
    latestPrice,
    leader,
    onOpened: onClose,
  };
  const open = useOpening({ ...openingParams, exits: sharedExits, exitProblem });
  const openWithoutExits = useOpening({ ...openingParams, exits: noExits, exitProblem: () => undefined });
  const copy = () => {
    if (!problem) return void open(side, st('sf_copy_button'));
    // The price has passed a shared stop-loss or take-profit, or the leverage is too high for it: offers a copy without both.
    AlertOb({
      title: st('sf_copy_tpsl_invalid'),
      content: st('sf_copy_tpsl_invalid_content'),
      okText: st('sf_copy_continue'),
    }).subscribe((isConfirmed) => isConfirmed && void openWithoutExits(side, st('sf_copy_button')));
  };
  const entryPrice = parsePriceForMode(order.active_position_avg_price, displayedPair, symbolMode);
  return (
    <SheetFrame
      title={st('sf_copy_title', { pair: `${displayedPair.baseDisplay}/${displayedPair.quoteDisplay}` })}
      onClose={onClose}
      actions={[
        {
          text: st('sf_copy_button'),
          onPress: copy,
          loading: isBusy,
          disabled: !(Number(investInfo.invest) > 0) || available === undefined,
        },
      ]}
    >
      <View style={style.form}>
        {leader && (
          <View style={style.leader}>
            <UserAvatar person={{ avatar: leader.avatar, isExpert: false }} />
            <Text style={style.name}>{st('copy_list_by', { name: isolatedName(leader.name) })}</Text>
          </View>
        )}
        <ParamsList
          omitEmpty
          data={[
            {
              title: st('reverse_direction'),
              value: st(side === 'BUY' ? 'tag_position_long' : 'tag_position_short'),
            },
            {
              title: st('position_avg_price'),
              value: Number(entryPrice) ? num(entryPrice, priceFormat(displayedPair)) : '--',
            },
            {
              title: st('one_click_latest'),
              value: latestPrice ? num(latestPrice, priceFormat(displayedPair)) : '--',
            },
            { title: st('word_take_profit'), value: exitText(tp) },
            { title: st('futures_stop_loss'), value: exitText(sl) },
            {
              title: st('sf_copy_share'),
              value: leader && num(leader.share, { style: 'percent', precision: 2 }),
            },
          ]}
        />
        <View style={style.row}>
          <LeverageMenu symbol={symbol} leverage={leverage} max={maxLeverage} onLeverage={selectLeverage} />
        </View>
        {offered.length > 1 && (
          <SimpleDropDownSelector
            label={st('one_click_paid_by')}
            value={keyOfSource(source)}
            options={offered.map((item) => ({ value: keyOfSource(item), label: sourceText(item) }))}
            onSelect={(key) => selectSource(offered.find((item) => keyOfSource(item) === key))}
          />
        )}
        <MoneyFields
          symbol={symbol}
          source={source}
          investInfo={investInfo}
          share={entered.shareOfMax}
          available={available}
          investMax={investMax}
          onChange={(next, shareOfMax) => {
            setEntered({ investInfo: next, shareOfMax });
            // Keeps the displayed source of funds: otherwise, a bonus that loads later would become the default.
            selectSource(source);
          }}
        />
      </View>
    </SheetFrame>
  );
};

/** Waits for the pair's market data, without which the copy would differ from the original. */
const CopySheet = (props: Props) => {
  const { pair } = useOneClickPair(props.order);
  const balance = useOneClickBalance(props.order.quote);
  return pair.isDefault || balance === undefined ? <LoadingView /> : <CopyForm {...props} />;
};

/** Opens a form to copy a position with the user's own funds or a bonus. */
export const openCopySheet = (shared: Omit<Props, 'onClose'>) => {
  const close = openSheet(<CopySheet {...shared} onClose={() => close()} />);
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  leader: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
  row: { flexDirection: 'row' },
}));
