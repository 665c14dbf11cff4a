import './groupBy';
