import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MenuButton } from '@/component/choice/MenuButton';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useCoinChangedStatus, useCostPriceText } from '../../journal/costPrices';
import { useCoinBizTypes, useCoinJournalData } from '../../journal/journalLists';
import { filterPlace, RecordList, RecordRow } from '../history/RecordList';
import { showCostPriceSheet } from './CostPriceSheet';

const CostPrice = ({ coin, displayCoin }: { coin: string; displayCoin: string }) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const costPrice = useCostPriceText(coin);
  const { loading, isFailed } = useCoinChangedStatus(coin);
  return (
    <View style={style.cost}>
      <TouchableOpacity onPress={() => navigate('SpotCoinPriceChangePage', { coin })} style={style.price}>
        <Text style={style.note}>{$st('journal_cost')}</Text>
        <Text style={style.figure}>{costPrice}</Text>
        {(loading || isFailed) && (
          <Text role="status" style={[style.note, isFailed && style.wrong]}>
            {$st(isFailed ? 'journal_cost_failed' : 'journal_cost_pending')}
          </Text>
        )}
      </TouchableOpacity>
      <TouchableOpacity onPress={() => showCostPriceSheet(coin, displayCoin)} style={style.edit}>
        <Text style={style.editText}>{$st('journal_cost_edit')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const all = '';

const Journal = ({
  coin,
  displayCoin,
  initType,
}: {
  coin: string;
  displayCoin: string;
  initType: string;
}) => {
  const { $st, $num } = useTranslators();
  const { year_minute } = useDateFormatter();
  const [type, setType] = useState(initType);
  const { bizTypes = [] } = useCoinBizTypes();
  const pages = useCoinJournalData({ coin, ...(type !== all && { biz_type: type }) });
  const nameOf = (id: string) => bizTypes.find((known) => known.id === id)?.title ?? id;
  const types = [{ id: all, title: $st('journal_type_all') }, ...bizTypes];
  return (
    <>
      {coin !== 'USDT' && <CostPrice coin={coin} displayCoin={displayCoin} />}
      <MenuButton
        text={type === all ? $st('journal_type_all') : type.split(',').map(nameOf).join(', ')}
        onPress={() =>
          showChoice({ title: $st('journal_type'), items: types, chosen: type, onChoose: setType })
        }
        style={filterPlace}
      />
      <RecordList
        pages={pages}
        keyOf={({ id }) => id}
        draw={({ type: kind, time, amount, balance }) => (
          <RecordRow
            title={nameOf(kind)}
            note={year_minute(time)}
            amount={$num(amount, { precision: 8, sign: 'always' })}
            amountNote={$st('journal_balance', {
              amount: balance === undefined ? '--' : $num(balance, { precision: 8 }),
            })}
          />
        )}
      />
    </>
  );
};

/** Everything that has changed how much of a coin the user has. */
export default function SpotCoinJournalPage() {
  const { $st } = useTranslators();
  const { coin = 'USDT', displayCoin, initType = all } = useParams('SpotCoinJournalPage') ?? {};
  const name = displayCoin ?? SymbolDataProvider.getCoinDisplay(coin);
  return (
    <SignedInPage title={$st('journal_title', { coin: name })}>
      <Journal coin={coin} displayCoin={name} initType={initType} />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  cost: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginTop: 8,
    paddingStart: 16,
    borderRadius: 12,
    backgroundColor: t.bgInfo,
  },
  price: { flex: 1, paddingVertical: 12, gap: 2 },
  figure: {
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  edit: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
  editText: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: t.accent },
  note: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  wrong: { color: t.error },
}));
