/*
 * Loads the latest transactions for the given kinds of product with a single query and lists them
 * in a sheet, each row with the tag of its own record.
 */
import { StyleSheet, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { lastTransactions } from '@/earn/records/transactions';
import type { StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';
import { RecordRow } from './RecordRow';

/**
 * `tags` selects what is loaded, and can name several kinds. The rows are therefore mixed, and
 * none of these tags can be passed on to a row.
 */
interface Props {
  tags: readonly StakingModuleTag[];
  onDone: () => void;
}

/** The user's latest transactions in all products of some kinds. */
export default function HistorySheet({ tags, onDone }: Props) {
  const st = useStr();
  // Used twice below: its data are the rows, and the query itself is passed along as `list`.
  const list = useQuery(lastTransactions(tags));
  return (
    <SheetFrame title={st('trade_bot_grid_history')} onClose={onDone}>
      <View style={styles.list}>
        <PagedRows rows={list.data} list={list} emptyState={st('earn_records_none')}>
          {(record) => <RecordRow key={record.id} tag={record.tag} record={record} />}
        </PagedRows>
      </View>
    </SheetFrame>
  );
}

// The rows have their own margins.
const styles = StyleSheet.create({ list: { marginHorizontal: -16 } });
