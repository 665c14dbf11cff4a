import { FMArbitrageCoinList } from './FMArbitrageCoinList';
import { UserList } from './UserList';

/** Savings, flexible or with a term. */
export const FMArbitragePage = () => (
  <UserList>
    <FMArbitrageCoinList />
  </UserList>
);
