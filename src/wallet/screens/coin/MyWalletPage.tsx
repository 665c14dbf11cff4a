import { FlashList } from '@shopify/flash-list';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useAmountTexts } from '../../balances/accountCurrency';
import { sharesOf } from '../../balances/coinShares';
import { MainGroupTypeEnum } from '../../balances/fullBalance';
import { allCoinsOf, useBalancesCoins } from '../../balances/holdingsByCoin';
import { type DisplayRow, isCoinDisplayRow, useBalancesFullSectionList } from '../../balances/sections';
import { GhostRows } from '../assets/GhostRows';
import { HoldingRow } from '../assets/HoldingRow';
import { keyOfRow, rowsInOrder } from '../assets/holdings';
import { SmallBalanceSwapButton } from '../assets/SmallBalanceSwapButton';
import { CoinRing } from './CoinRing';

interface Part {
  rows: DisplayRow[];
  total?: Numeric;
}

interface ListProps {
  /** Nothing until it is known. */
  part?: Part;
  group: MainGroupTypeEnum;
}

/** What one part of the wallet is worth, how it is spread, and what it is made of. */
const PartList = ({ part, group }: ListProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { valueText } = useAmountTexts();
  const { bottom } = useSafeAreaInsets();
  const rows = rowsInOrder(part?.rows ?? []);
  const shares = sharesOf(rows.filter(isCoinDisplayRow), part?.total);
  return (
    <FlashList
      data={rows}
      keyExtractor={keyOfRow}
      renderItem={({ item }) => <HoldingRow group={group} row={item} />}
      contentContainerStyle={{ paddingBottom: bottom + 24 }}
      ListHeaderComponent={
        <>
          <Text adjustsFontSizeToFit numberOfLines={1} style={style.total}>
            {valueText(part?.total)}
          </Text>
          {shares.length > 1 && <CoinRing shares={shares} />}
        </>
      }
      ListEmptyComponent={
        part ? <EmptyComponent text={st('wallet_nothing')} style={style.empty} /> : <GhostRows />
      }
      ListFooterComponent={
        rows.length > 1 && group === MainGroupTypeEnum.spot ? (
          <SmallBalanceSwapButton style={style.convert} />
        ) : null
      }
    />
  );
};

const AllBalance = () => {
  const coins = useBalancesCoins(useLocale(), usePageActive());
  const all = coins && allCoinsOf(coins);
  return <PartList part={all && { rows: all.data, total: all.total }} group={MainGroupTypeEnum.spot} />;
};

const GroupBalance = ({ group }: { group: MainGroupTypeEnum }) => {
  const detail = useBalancesFullSectionList(useLocale(), usePageActive());
  const section = detail?.list.find(({ key }) => key === group);
  return (
    <PartList
      part={detail && { rows: section?.data ?? [], total: section?.total_in_usdt ?? 0 }}
      group={group}
    />
  );
};

const tabs = [
  ['wallet_all', () => <AllBalance />],
  ['wallet_spot', () => <GroupBalance group={MainGroupTypeEnum.spot} />],
  ['wallet_earn', () => <GroupBalance group={MainGroupTypeEnum.lending} />],
] as const;

/** The wallet by coins: all that there is of each, what lies in the spot account, and what earns interest. */
export default function MyWalletPage() {
  const st = useStr();
  const style = useStyle(styles);
  const [index, setIndex] = useState(0);
  return (
    <SignedInPage title={st('wallet_title')}>
      <SliderTopBar
        items={tabs.map(([title]) => ({ title: st(title) }))}
        index={index}
        onSelected={setIndex}
        style={style.tabs}
      />
      <View key={index} style={style.list}>
        {tabs[index]?.[1]()}
      </View>
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  tabs: { marginHorizontal: 16, marginTop: 4 },
  list: { flex: 1 },
  total: {
    paddingHorizontal: 16,
    paddingTop: 20,
    fontSize: 28,
    lineHeight: 36,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  convert: { marginHorizontal: 16, marginTop: 8 },
  empty: { paddingTop: 48, paddingHorizontal: 24 },
}));
