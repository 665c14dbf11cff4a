/*
 * Loads the exchanges and shows them as a searchable list in sections by letter. Until there is
 * data, the same query drives the loading or error view instead. A tap passes the whole exchange
 * object to the caller, and nothing is stored here.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { SheetTitle } from '@/component/sheet/SheetTitle';
import { useQuery } from '@/network/query/useQuery';
import { exchangeLetterSort } from '@/wallet/coins/letterSections';
import { type TravelRuleExchange, travelRuleExchanges } from '@/wallet/travelRule/travelRule';
import { SearchableLetterList } from '@/wallet/views/SearchableLetterList';

/** Selects the exchange that receives a withdrawal. The travel rule requires its name above a certain amount. */
export const TravelRuleSearchExchangePage = ({
  onChoose,
}: {
  /**
   * Called at each tap on a row. The page doesn't close itself, so the caller has to do that.
   */
  onChoose: (exchange: TravelRuleExchange) => void;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  const exchangesQuery = useQuery(travelRuleExchanges);
  // `data` is undefined both while loading and after a failed first load, so one branch below
  // covers both. An empty array counts as loaded, as it is truthy.
  const { data } = exchangesQuery;
  const row = (exchange: TravelRuleExchange) => (
    <TouchableOpacity onPress={() => onChoose(exchange)} style={style.row}>
      <Text style={style.name}>{exchange.vasp_name}</Text>
    </TouchableOpacity>
  );
  return (
    <View style={style.page}>
      <SheetTitle title={st('travel_rule_choose_exchange')} />
      {data ? (
        <SearchableLetterList
          // The second value lists the letters of the sections.
          sections={exchangeLetterSort(data, 'vasp_name')[0]}
          wordsOf={({ vasp_name }) => [vasp_name]}
          renderRow={row}
          hint={st('travel_rule_search_exchange')}
          noneText={st('travel_rule_no_exchange')}
        />
      ) : (
        <PageLoadingOrError query={exchangesQuery} />
      )}
    </View>
  );
};

/**
 * `flex: 1` lets the page fill the height of its sheet. Rows have a minimum height instead of a
 * fixed one, so a long name that wraps isn't cut off.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.card },
  row: { minHeight: 48, justifyContent: 'center', paddingStart: 16, paddingEnd: 48 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
}));
