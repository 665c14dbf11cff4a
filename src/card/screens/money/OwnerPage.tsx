import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { canManageCard } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { CardPage } from '@/card/views/CardPage';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

interface Props {
  title: string;
  /** Button at the end of the header. */
  end?: ReactNode;
  card_id: string | undefined;
  /** Also opens for cancelled cards. */
  isForCancelled?: boolean;
  children: (card: Card) => ReactNode;
}

/** Page about a card's money, for its owner only. */
export const OwnerPage = ({ isForCancelled = false, children, ...page }: Props) => {
  const st = useStr();
  const renderForOwner = (card: Card) => {
    if (canManageCard(card) || (isForCancelled && card.is_owner)) return children(card);
    const isClosed = card.status === 'CANCELLED' && !isForCancelled;
    return (
      <EmptyComponent
        text={st(isClosed ? 'card_is_cancelled' : 'card_owner_only')}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    );
  };
  return <CardPage {...page}>{renderForOwner}</CardPage>;
};
