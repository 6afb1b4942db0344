// Products of outside shops.
import { request, load } from '@/request'

export interface Product {
  id: string
  title: string
  discountTitle?: string
  /** The price before the discount. */
  price?: string | number
  /** The server's code for the shop. */
  source?: number
  sourceName?: string
  updateTime?: string
  /** Joined with ",", like `images`. */
  labels?: string
  images?: string
  isCoupon?: number
  couponUrl?: string
  detailUrl: string
  content?: string
}

export const fetchProduct = (id: number, clickOriginType?: number) =>
  load<Product>('/omProductTgLink/app/getById', { id, clickOriginType })

export const recommendProduct = (url: string, reason: string) =>
  request('/omRecommendGoods/app/add', { url, reason })
