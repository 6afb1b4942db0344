import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package1/pages/repair/repair': () => import('./pages/Repairs.vue'),
  '/sub-package1/pages/repair/detail': () => import('./pages/RepairDetails.vue'),
  '/sub-package1/pages/repair/rate': () => import('./pages/RateRepair.vue'),
  '/sub-package/pages/repair-report/index': () => import('./pages/CommunityRepairs.vue'),
  '/sub-package/pages/repair-report/details': () => import('./pages/RepairThread.vue'),
  '/sub-package/pages/announce/announce': () => import('./pages/Announcements.vue'),
  '/sub-package/pages/annouce-detail/annouce-detail': () => import('./pages/AnnouncementDetails.vue'),
  '/scan-code/pages/one-code-pass/main': () => import('./pages/CommunityServices.vue'),
  '/sub-package/pages/contact-property/contact-property': () => import('./pages/ContactProperty.vue'),
  '/sub-package1/pages/article-release/article-release': () => import('./pages/PermitForm.vue'),
  '/sub-package1/pages/article-release/article-release-submit': () => import('./pages/PermitSent.vue'),
  '/sub-package1/pages/article-release/release-list': () => import('./pages/Permits.vue'),
  '/sub-package1/pages/article-release/release-examine-list': () => import('./pages/ReviewPermits.vue'),
  '/property/pages/vote/vote-list': () => import('./pages/Votes.vue'),
  '/property/pages/vote/vote-info': () => import('./pages/Vote.vue'),
  '/community/pages/house-selection/house-selection': () => import('./pages/CallLift.vue'),

  '/sub-package/pages/discount-mall/comment-details': () => import('./pages/CommentReplies.vue'),
  '/sub-package1/pages/complaint-proposal/complaint-proposal': () => import('./pages/ComplaintForm.vue'),
  '/sub-package1/pages/complaint-proposal/complaint-proposal-submit': () =>
    import('./pages/ComplaintSent.vue'),
  '/sub-package1/pages/complaint-proposal/proposal-list': () => import('./pages/Complaints.vue'),
  '/sub-package1/pages/complaint-proposal/complaint-proposal-info': () =>
    import('./pages/ComplaintDetails.vue'),
  '/sub-package1/pages/mytalk/mytalk': () => import('./pages/OwnNotes.vue'),
  '/sub-package1/pages/talking/talking': () => import('./pages/WriteNote.vue'),
  '/sub-package1/pages/talkdetail/talkdetail': () => import('./pages/NoteDetails.vue'),
  '/sub-package1/pages/myactivity/myactivity': () => import('./pages/OwnActivities.vue'),
  '/sub-package1/pages/activity/activity': () => import('./pages/PublishActivity.vue'),
  '/sub-package1/pages/activitydetail/activitydetail': () => import('./pages/ActivityDetails.vue'),
  '/sub-package/pages/discount-mall/product-detail': () => import('./pages/ProductDetails.vue'),
  '/sub-package/pages/discount-mall/product-info': () => import('./pages/ProductWebPage.vue'),
  '/sub-package1/pages/mine/my-report/add-report/add-report': () => import('./pages/RecommendProduct.vue'),
  '/sub-package1/pages/send-discounts/send-discounts': () => import('./pages/PublishDiscount.vue'),
  '/sub-package1/pages/my-discounts/my-discounts': () => import('./pages/OwnDiscounts.vue'),
  '/sub-package/pages/property/peripheral-discounts/peripheral-discounts': () =>
    import('./pages/ReviewDiscounts.vue'),
  '/sub-package/pages/property/audit-details/audit-details': () => import('./pages/ReviewDiscount.vue'),
  '/sub-package/pages/points/get-point': () => import('./pages/ClaimPoints.vue'),
  '/sub-package/pages/points/my-points': () => import('./pages/OwnPoints.vue'),
}
