export { default as PagedList } from './PagedList.vue'
export { usePagedList, type PagedRows, type Rows } from './usePagedList'
