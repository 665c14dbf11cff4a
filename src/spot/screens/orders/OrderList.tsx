import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButton } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { LoadingView } from '@/component/view/LoadingView';

interface Props<Row> {
  /** Nothing until there is an answer. */
  rows?: readonly Row[];
  error: unknown;
  onRetry: () => void;
  /** Said where there are no rows. */
  none: string;
  children: (row: Row) => ReactNode;
  /** Brings older rows, if there are any. */
  more?: { isLoading: boolean; onPress: () => void };
}

const place = { paddingVertical: 32 };

/** Orders below the form, which scroll with it. */
export const OrderList = <Row,>({ rows, error, onRetry, none, children, more }: Props<Row>) => {
  const st = useStr();
  if (!rows)
    return error ? (
      <EmptyComponent
        text={st('spot_orders_failed')}
        buttonText={st('common_try_again')}
        onPress={onRetry}
        style={place}
      />
    ) : (
      <LoadingView size={24} style={place} />
    );
  return (
    <>
      {rows.length ? rows.map(children) : <EmptyComponent text={none} style={place} />}
      {more && (
        <VButton
          text={st('history_more')}
          loading={more.isLoading}
          onPress={more.onPress}
          style={{ marginTop: 12 }}
        />
      )}
    </>
  );
};
