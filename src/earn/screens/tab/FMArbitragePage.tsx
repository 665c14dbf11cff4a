import { FMArbitrageCoinList } from './FMArbitrageCoinList';
import { UserList } from './UserList';

/** Savings: free at any time, or for a term. */
export const FMArbitragePage = () => (
  <UserList>
    <FMArbitrageCoinList />
  </UserList>
);
