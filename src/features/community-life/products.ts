// What outside shops offer to the community.
import { ask } from '@/request'

export interface Product {
  id: string
  title: string
  discountTitle?: string
  /** Before the offer. */
  price?: string | number
  /** The shop's code. */
  source?: number
  sourceName?: string
  updateTime?: string
  /** Joined by ",", as the pictures are. */
  labels?: string
  images?: string
  isCoupon?: number
  couponUrl?: string
  detailUrl: string
  content?: string
}

export const fetchProduct = (id: number, clickOriginType?: number) =>
  ask<Product>('/omProductTgLink/app/getById', { id, clickOriginType }, { isShowLoading: false })

export const recommendProduct = (url: string, reason: string) =>
  ask('/omRecommendGoods/app/add', { url, reason })
