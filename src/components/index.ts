export { usePagedList, type PagedRows, type Rows } from './paged-list'
export { useRecord } from './useRecord'
export { useSelection } from './useSelection'
export { useSubmit } from './useSubmit'
